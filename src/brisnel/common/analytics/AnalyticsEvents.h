/*
 * Holds the fixed strings for analytics in two groups: names of events, and names of the values
 * that events carry. The strings are what gets sent, so changing one starts a different event or
 * value for whoever receives it, while renaming a constant changes nothing outside the program.
 * The constants are plain pointers to characters, so compare them by their text and not with ==.
 */
#pragma once

namespace brisnel {

/// What the server knows the events by that tell how the game is played. The names of errors are made up where these
/// are found: "error_" and what is wrong.
namespace AnalyticsEvents {

// Session and slot game each have a start and an end, whose names differ only in the last word.
inline constexpr const char* SESSION_START = "session_start";
inline constexpr const char* SESSION_END = "session_end";
inline constexpr const char* SLOT_GAME_START = "slot_game_start";
inline constexpr const char* SLOT_GAME_END = "slot_game_end";
inline constexpr const char* LEVEL_UP = "level_up";
// The constant has the plural, the string the singular.
inline constexpr const char* TOURNAMENTS_TIME_SPENT = "tournament_time_spent";
// The strings from here to the slot unlock share the prefix "achievement_".
inline constexpr const char* ACHIEVEMENT_FREE_SPIN_BONUS = "achievement_free_spin_bonus";
inline constexpr const char* ACHIEVEMENT_PICKER_BONUS = "achievement_picker_bonus";
inline constexpr const char* ACHIEVEMENT_RAINING_MONEY_BONUS = "achievement_raining_money_bonus";
inline constexpr const char* ACHIEVEMENT_SLOT_UNLOCK = "achievement_slot_unlock";

// How the player came, and what the player looked at.
inline constexpr const char* EVT_APP_START_FROMPUSH = "appstart_frompush";
// The strings write "appstart" as one word, though the constants divide it. Search for the string
// itself when you look for an event in the received data.
inline constexpr const char* EVT_APP_START_AFTERINSTALL = "appstart_afterinstall";
inline constexpr const char* EVT_APP_START_AFTERUPGRADE = "appstart_afterupgrade";
inline constexpr const char* EVT_APP_START_FROM_URL = "appstart_from_url";
// This string and the next carry a prefix that their constants leave out.
inline constexpr const char* USER_INFO = "kontagent_user_info";
inline constexpr const char* PAGE_REQUEST = "kontagent_page_request";
inline constexpr const char* MENU_OPEN = "menu_open";
inline constexpr const char* MENU_CLOSE = "menu_close";
inline constexpr const char* MENU_CONTACT_US = "menu_contact_us";
// This string is also the beginning of the two after it, so a filter by prefix would take in all
// three.
inline constexpr const char* RTA_EMAIL = "custom_rta_email";
inline constexpr const char* RTA_EMAIL_NO = "custom_rta_email_no";
inline constexpr const char* RTA_EMAIL_CLOSE = "custom_rta_email_close";
inline constexpr const char* BURSTLY_INTERSTITIAL_DISPLAYED = "burstly_interstitial_displayed";

// Accounts elsewhere.
inline constexpr const char* FACEBOOK_CONNECT_PROMPT = "kontagent_facebookConnectPrompt";
// The Facebook strings mix an underscore after the prefix with camel case behind it. Keep the
// exact capitals: "Addfriends" and "Welcomeback" have just one each.
inline constexpr const char* FACEBOOK_CONNECT_CLOSE = "kontagent_facebookConnectClose";
inline constexpr const char* FACEBOOK_CONNECT_SUCCESSFUL = "kontagent_facebookConnectSuccessful";
inline constexpr const char* FACEBOOK_CONNECT_UNSUCCESSFUL = "kontagent_facebookConnectUnsuccessful";
inline constexpr const char* FACEBOOK_REPLACE_ACCEPT = "kontagent_facebookReplaceAccept";
inline constexpr const char* FACEBOOK_REPLACE_DECLINE = "kontagent_facebookReplaceDecline";
inline constexpr const char* FACEBOOK_REPLACE_WELCOMEBACK = "kontagent_facebookReplaceWelcomeback";
inline constexpr const char* FACEBOOK_ADD_FRIENDS_PROMPT = "kontagent_facebookAddfriendsPrompt";
inline constexpr const char* FACEBOOK_LEVEL_UP_PROMPT = "kontagent_facebookLevelUpPrompt";
inline constexpr const char* FACEBOOK_LEVEL_UP_CONTINUE = "kontagent_facebookLevelUpContinue";
inline constexpr const char* FACEBOOK_LEVEL_UP_SHARE = "kontagent_facebookLevelUpShare";
// Unlike its Facebook counterpart, this one has no prefix and is written with underscores
// throughout.
inline constexpr const char* GOOGLE_CONNECT_SUCCESSFUL = "google_connect_successful";

// What went wrong.
inline constexpr const char* EVT_GAME_ERROR_GAMEPLAY = "game_error_gameplay";
// This string and the next begin with "error_", as do the names that are put together elsewhere,
// such as those of the value verifiers. The gameplay error above begins with "game_error_"
// instead, so a filter for "error_" at the start misses it.
inline constexpr const char* EVT_UNCONSUMED_LOCAL_PURCHASE = "error_unconsumed_local_purchase";
inline constexpr const char* EVT_PURCHASE_CANCEL_BUTTON_PRESSED = "error_purchase_cancel_button_pressed";

} // namespace AnalyticsEvents

/// What the values are called that events carry.
namespace AnalyticsParameter {

// The service knows these by itself.
inline constexpr const char* TIMESTAMP = "timestamp";
inline constexpr const char* XP = "xp";
inline constexpr const char* LEVEL = "level";
inline constexpr const char* COINS = "coins";
inline constexpr const char* DIAMONDS = "diamonds";

// From here on the names stand apart from the group that the service knows by itself.
inline constexpr const char* MACHINE = "machine";
inline constexpr const char* RECURRENCE = "recurrence";
inline constexpr const char* GENDER = "gender";
inline constexpr const char* LOCALE = "locale";
inline constexpr const char* NAME = "name";
inline constexpr const char* ID = "id";
// The only parameter in camel case; the others are single lowercase words.
inline constexpr const char* ELAPSED_TIME = "elapsedTime";

} // namespace AnalyticsParameter

} // namespace brisnel
