// The script engine of Android doesn't know which numbers take the plural.
import "intl-pluralrules";
