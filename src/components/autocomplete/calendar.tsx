/*
 * Shows 25 months as pages side by side in a horizontal scroll view and reports the day that is
 * pressed. The scroll position is the source of truth: the arrows only scroll, and `onScroll`
 * derives `page` from the offset. From `page` follow the title, which arrows are disabled, which
 * months are drawn and which one is not inert. All pages have the same width, so an offset and a
 * page number can be converted into each other. Names of months and days come from translated
 * lists separated by commas.
 */
import { type Ref, type RefObject, useImperativeHandle, useLayoutEffect, useRef, useState } from "react";
import { ScrollView, Text, useWindowDimensions, View } from "react-native";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import type { IconName } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor } from "@/i18n/message";
import {
  type CalendarMonth,
  getFirstWeekday,
  listMonthsUntil,
  listWeeks,
  toDateString,
} from "@/model/time/calendar";
import { prefersReducedMotion } from "@/platform/device/reduced_motion";
import { gridKeys } from "@/platform/views/grid_keys";
import { InertView } from "@/platform/views/inert_view";

/**
 * The present month and the 24 before it, which makes two full years back.
 */
const MONTHS = 25;
const GREATEST_WIDTH = 420;
const DAY_HEIGHT = 44;
/**
 * Also the line height of the weekday names, so the height of the scroll view adds up only if both
 * use this value.
 */
const NAMES_HEIGHT = 20;

const MONTH_NAMES: MessageDescriptor = {
  id: "mobile.calendar.monthNames",
  defaultMessage: "January,February,March,April,May,June,July,August,September,October,November,December",
};

const DAY_NAMES: MessageDescriptor = {
  id: "mobile.calendar.dayNames",
  defaultMessage: "Sunday,Monday,Tuesday,Wednesday,Thursday,Friday,Saturday",
};

const SHORT_DAY_NAMES: MessageDescriptor = {
  id: "mobile.calendar.dayNamesShort",
  defaultMessage: "Sun,Mon,Tue,Wed,Thu,Fri,Sat",
};

/** The names in a text that lists them. */
function useNames(list: MessageDescriptor): string[] {
  // A translation has to keep the number and order of the names, since they are looked up by
  // position: months from January as 0, days from Sunday as 0.
  return useFormatter().formatMessage(list).split(",");
}

/** Chinese and Japanese go from the year to the day. */
const beginsWithYear = (locale: string): boolean => /^(ja|zh)/.test(locale);

function useMonthTitle(): (month: CalendarMonth) => string {
  const { locale } = useFormatter();
  const names = useNames(MONTH_NAMES);
  // For March 2020, `month` is 2. That gives "March 2020" in English, while Japanese and Chinese
  // begin with "2020年" and add the name of the month.
  return ({ year, month }) =>
    beginsWithYear(locale) ? `${year}年${names[month]}` : `${names[month]} ${year}`;
}

export interface CalendarRef {
  /** Goes to today, from where the arrows of a keyboard lead to the other days. */
  focus(): void;
}

interface CalendarProps {
  ref?: Ref<CalendarRef>;
  /** Given as "2020-03-05". */
  onDayPress: (date: string) => void;
  /** Escape was pressed on a day. */
  onEscape: () => void;
}

/** The last two years, a month to a page. */
export function Calendar({ ref, onDayPress, onEscape }: CalendarProps) {
  const styles = getStyles(useTheme());
  // Each page is exactly this wide. A window of 400 gives pages of 400, one of 800 gives pages of
  // 420.
  const width = Math.min(useWindowDimensions().width, GREATEST_WIDTH);
  const scroll = useRef<ScrollView>(null);
  const todayButton = useRef<View>(null);
  // The button exists only while today's month is drawn, which is on the last two pages. On
  // earlier pages, the call does nothing.
  useImperativeHandle(ref, () => ({ focus: () => todayButton.current?.focus() }));
  // Kept for as long as the calendar is mounted. If it were read anew in each render, the end of a
  // month would shift all pages by one under the same page number.
  const [today] = useState(() => new Date());
  const months = listMonthsUntil(today, MONTHS);
  // The last page holds the present month, and the scroll view starts there as well.
  const [page, setPage] = useState(MONTHS - 1);
  const getTitle = useMonthTitle();
  const present = months[page];
  // Runs before the first frame is shown and without animation, so nobody sees the calendar travel
  // through two years.
  useLayoutEffect(() => scroll.current?.scrollToEnd({ animated: false }), []);
  // Leaves `page` alone, for the scrolling itself will update it. From page 24 with a width of
  // 400, one step back goes to 23 * 400 = 9200, and `onScroll` turns that into 9200 / 400 = 23.
  // Since it rounds, the page changes halfway through a swipe.
  const turn = (step: number) =>
    scroll.current?.scrollTo({ x: (page + step) * width, animated: !prefersReducedMotion() });

  // Every month keeps a view of full width, or the offsets would no longer match the pages. Its
  // days are drawn only for the present page and its neighbours, which are ready when a swipe
  // begins. The views out of sight are inert.
  return (
    <View style={{ width }}>
      <View style={styles.head}>
        <PageButton
          label={{ id: "mobile.calendar.previous", defaultMessage: "Previous month" }}
          icon="ios-arrow-back"
          isDisabled={page === 0}
          onPress={() => turn(-1)}
        />
        <Text accessibilityLiveRegion="polite" style={styles.title}>
          {present && getTitle(present)}
        </Text>
        <PageButton
          label={{ id: "mobile.calendar.next", defaultMessage: "Next month" }}
          icon="ios-arrow-forward"
          isDisabled={page === MONTHS - 1}
          onPress={() => turn(1)}
        />
      </View>
      <View {...gridKeys({ columns: 7, onEscape })}>
        <ScrollView
          ref={scroll}
          horizontal
          pagingEnabled
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="always"
          contentOffset={{ x: (MONTHS - 1) * width, y: 0 }}
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) => setPage(Math.round(nativeEvent.contentOffset.x / width))}
          // Enough for every month, so that nothing moves when one turns the page.
          style={{ height: NAMES_HEIGHT + 6 * DAY_HEIGHT }}
        >
          {months.map((month, index) => (
            <InertView key={toDateString(month, 1)} isInert={index !== page} style={{ width }}>
              {Math.abs(index - page) <= 1 && (
                <Month month={month} today={today} todayButton={todayButton} onDayPress={onDayPress} />
              )}
            </InertView>
          ))}
        </ScrollView>
      </View>
    </View>
  );
}

interface PageButtonProps {
  label: MessageDescriptor;
  icon: IconName<"ion">;
  isDisabled: boolean;
  onPress: () => void;
}

function PageButton({ label, icon, isDisabled, onPress }: PageButtonProps) {
  const styles = getStyles(useTheme());
  return (
    <Touchable
      label={label}
      disabled={isDisabled}
      onPress={onPress}
      style={[styles.arrow, isDisabled && styles.faded]}
      pressedStyle={styles.faded}
    >
      <VectorIcon type="ion" name={icon} size={20} style={styles.arrowIcon} />
    </Touchable>
  );
}

interface MonthProps extends Pick<CalendarProps, "onDayPress"> {
  month: CalendarMonth;
  today: Date;
  todayButton: RefObject<View | null>;
}

/**
 * Draws the names of the weekdays and up to six rows of days. A month of 31 days that begins in
 * the last column takes 6 + 31 = 37 places, more than five rows hold.
 */
function Month({ month, today, todayButton, onDayPress }: MonthProps) {
  const styles = getStyles(useTheme());
  const { locale } = useFormatter();
  const title = useMonthTitle()(month);
  const dayNames = useNames(DAY_NAMES);
  const shortDayNames = useNames(SHORT_DAY_NAMES);
  // Weeks begin on different days in different places. With Monday as 1, the names are rotated to
  // run from Monday to Sunday, and the last column gets the name at (1 + 6) % 7 = 0, which is
  // Sunday.
  const firstWeekday = getFirstWeekday(locale);
  const isToday = (day: number) =>
    month.year === today.getFullYear() && month.month === today.getMonth() && day === today.getDate();
  // A screen reader hears the whole date, such as "Thursday 5 March 2020", as the bare number
  // would not tell the month. The row of short names is hidden from it for the same reason: each
  // label already has its weekday.
  const getLabel = (day: number, weekday = "") =>
    beginsWithYear(locale) ? `${title}${day}日 ${weekday}` : `${weekday} ${day} ${title}`;
  return (
    <>
      <View aria-hidden style={styles.week}>
        {[...shortDayNames.slice(firstWeekday), ...shortDayNames.slice(0, firstWeekday)].map((name) => (
          <Text key={name} numberOfLines={1} style={styles.weekday}>
            {name}
          </Text>
        ))}
      </View>
      {listWeeks(month, firstWeekday).map((week, index) => (
        <View key={index} style={styles.week}>
          {week.map((day, place) =>
            day === 0 ? (
              <View key={place} style={styles.day} />
            ) : (
              <Touchable
                key={place}
                ref={isToday(day) ? todayButton : undefined}
                label={getLabel(day, dayNames[(firstWeekday + place) % 7])}
                onPress={() => onDayPress(toDateString(month, day))}
                style={styles.day}
                pressedStyle={styles.faded}
              >
                <Text style={[styles.number, isToday(day) && styles.today]}>{day}</Text>
              </Touchable>
            ),
          )}
        </View>
      ))}
    </>
  );
}

/**
 * The number sits in a square of 24 with a radius of 12, so the background of today becomes a
 * circle. The place to touch is the whole cell of 44.
 */
const getStyles = makeStyleSheetFromTheme(({ buttonBg, buttonColor, centerChannelColor }) => ({
  head: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  title: { fontSize: 16, color: changeOpacity(centerChannelColor, 0.8) },
  arrow: { width: 56, height: 44, alignItems: "center", justifyContent: "center" },
  arrowIcon: { color: centerChannelColor },
  faded: { opacity: 0.4 },
  week: { flexDirection: "row" },
  weekday: {
    flex: 1,
    fontSize: 12,
    lineHeight: NAMES_HEIGHT,
    textAlign: "center",
    color: changeOpacity(centerChannelColor, 0.25),
  },
  day: { flex: 1, height: DAY_HEIGHT, alignItems: "center", justifyContent: "center" },
  number: {
    width: 24,
    height: 24,
    borderRadius: 12,
    overflow: "hidden",
    fontSize: 14,
    lineHeight: 24,
    fontWeight: "300",
    textAlign: "center",
    color: centerChannelColor,
  },
  today: { color: buttonColor, backgroundColor: buttonBg },
}));
