/*
 * Lets the user choose how to sign in, with a button for each listed way that both the build and
 * the server's settings allow. The ways are kept as plain data, filtered and then drawn alike.
 * Email and LDAP lead to the same login screen, while the others go to the single sign-on screen
 * with their type.
 */
import gitlab from "@assets/images/gitlab.png";
import type { ReactNode } from "react";
import { Image, Text } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { useScreen } from "@/components/navigator/use_screen";
import { GlobalStyles } from "@/components/sign_in/global_styles";
import { SignInButton } from "@/components/sign_in/sign_in_button";
import { SignInPage } from "@/components/sign_in/sign_in_page";
import { useSelector } from "@/components/store_hooks";
import type { ShownText } from "@/i18n/message";
import { type SsoType, ViewTypes } from "@/model/constants/view";
import { BuildConfig } from "@/platform/build_config";
import { getConfig } from "@/selectors/general";
import { useTapGuard } from "@/utils/tap_guard";

interface LoginOption {
  key: string;
  /**
   * False leaves the button out altogether; it is not drawn as disabled.
   */
  isOffered: boolean;
  /**
   * Either a message to translate or a text shown as it stands, such as the server's own name for
   * the LDAP field.
   */
  text: ShownText;
  color: string;
  /**
   * Transparent if unset or empty.
   */
  borderColor?: string;
  /**
   * White if unset or empty.
   */
  textColor?: string;
  picture?: ReactNode;
  onPress: () => void;
}

export function LoginOptions() {
  const screen = useScreen();
  const config = useSelector(getConfig);
  // One flag that reads "true" is enough, so the email button is offered where the server takes
  // just usernames. An unset flag counts as off.
  const isOn = (...flags: (string | undefined)[]) => flags.includes("true");

  // Shared by email and LDAP, since the login screen works out from the same settings which ids to
  // ask for.
  const goToLogin = useTapGuard(() =>
    screen.push({
      screen: "Login",
      title: { id: "mobile.routes.login", defaultMessage: "Login" },
    }),
  );
  // Serves the three single sign-on buttons; the type passed as a prop tells the next screen which
  // of them was pressed.
  const goToSSO = useTapGuard((ssoType: SsoType) =>
    screen.push({
      screen: "SSO",
      title: { id: "mobile.routes.sso", defaultMessage: "Single Sign-On" },
      passProps: { ssoType },
    }),
  );

  // Used for Office 365 as well, so changing these colours changes two buttons. With || an empty
  // colour falls back to the default just as an unset one does.
  const emailColors = {
    color: config.EmailLoginButtonColor || "#2389d7",
    borderColor: config.EmailLoginButtonBorderColor,
    textColor: config.EmailLoginButtonTextColor,
  };
  // The order here is the order on the screen. The list is built anew at each render, so changed
  // settings take effect without further work. A new way needs its own unique key, which also
  // identifies its button to React.
  const options: LoginOption[] = [
    {
      key: "email",
      isOffered:
        !BuildConfig.HideEmailLoginExperimental &&
        isOn(config.EnableSignInWithEmail, config.EnableSignInWithUsername),
      text: { id: "signup.email", defaultMessage: "Email and Password" },
      ...emailColors,
      onPress: goToLogin,
    },
    {
      key: "ldap",
      isOffered: !BuildConfig.HideLDAPLoginExperimental && isOn(config.EnableLdap),
      text: config.LdapLoginFieldName || {
        id: "login.ldapUsernameLower",
        defaultMessage: "AD/LDAP username",
      },
      color: config.LDAPLoginButtonColor || "#2389d7",
      borderColor: config.LDAPLoginButtonBorderColor,
      textColor: config.LDAPLoginButtonTextColor,
      onPress: goToLogin,
    },
    {
      key: "gitlab",
      isOffered: !BuildConfig.HideGitLabLoginExperimental && isOn(config.EnableSignUpWithGitLab),
      text: "GitLab",
      color: "#548",
      picture: <Image source={gitlab} style={{ width: 18, height: 18, marginRight: 5 }} />,
      onPress: () => goToSSO(ViewTypes.GITLAB),
    },
    {
      key: "saml",
      isOffered: !BuildConfig.HideSAMLLoginExperimental && isOn(config.EnableSaml),
      text: config.SamlLoginButtonText ?? "",
      color: config.SamlLoginButtonColor || "#34a28b",
      borderColor: config.SamlLoginButtonBorderColor,
      textColor: config.SamlLoginButtonTextColor,
      onPress: () => goToSSO(ViewTypes.SAML),
    },
    {
      key: "office365",
      isOffered: !BuildConfig.HideO365LoginExperimental && isOn(config.EnableSignUpWithOffice365),
      text: { id: "signup.office365", defaultMessage: "Office 365" },
      ...emailColors,
      onPress: () => goToSSO(ViewTypes.OFFICE365),
    },
  ];

  return (
    <SignInPage>
      <Text accessibilityRole="header" style={GlobalStyles.header}>
        {config.SiteName}
      </Text>
      <LocalizedText id="web.root.signup_info" style={[GlobalStyles.subheader, { marginBottom: 0 }]} />
      <LocalizedText
        id="mobile.login_options.choose_title"
        defaultMessage="Choose your login method"
        style={[GlobalStyles.subheader, { marginTop: 10, fontWeight: "700" }]}
      />
      {options
        .filter(({ isOffered }) => isOffered)
        .map(({ key, text, color, borderColor, textColor, picture, onPress }) => (
          <SignInButton
            key={key}
            text={text}
            picture={picture}
            onPress={onPress}
            style={{ backgroundColor: color, borderColor: borderColor || "transparent" }}
            textStyle={{ color: textColor || "white" }}
          />
        ))}
    </SignInPage>
  );
}
