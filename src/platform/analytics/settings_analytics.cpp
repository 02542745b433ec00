/*
 * Reports the state of the switches, changes to them and other actions in the settings. One table
 * links each switch to its name in analytics, and both the summary event and the name lookup read
 * it, so a switch is added or renamed in a single place. A change is normally reported by looking
 * up the name first and passing it on with the new state.
 */
#include "platform/analytics/settings_analytics.h"

#include "base/text.h"

namespace platform {

namespace {
using base::SettingsItemType;

struct ToggleName {
  SettingsItemType item;
  std::string_view name;
  bool isCondition = true;  // included in "settings_conditions", which keeps this order
};
// Keep each item in the table once, because the lookup returns the first match while the summary
// would add a parameter for each entry. A new entry joins the summary unless its last value is
// false.
constexpr std::array ToggleNames{
    ToggleName{SettingsItemType::Sound, "opt_sounds"},
    ToggleName{SettingsItemType::Timer, "opt_timer"},
    ToggleName{SettingsItemType::Score, "opt_score"},
    ToggleName{SettingsItemType::ScreenAutoLock, "opt_screenAutoLock"},
    ToggleName{SettingsItemType::AutoRemoveNotes, "opt_removeNotes"},
    ToggleName{SettingsItemType::AutoCheckMistakes, "opt_autoCheck"},
    ToggleName{SettingsItemType::MistakesLimit, "opt_gameover"},
    ToggleName{SettingsItemType::HighlightDuplicates, "opt_showConflicts"},
    ToggleName{SettingsItemType::HighlightAreas, "opt_highlightAreas"},
    ToggleName{SettingsItemType::HighlightIdenticalNumbers, "opt_highlightIdenticalNumbers"},
    ToggleName{SettingsItemType::NumberFirstInput, "opt_number_first"},
    ToggleName{SettingsItemType::DisableUsedNumbers, "opt_used_numbers"},
    ToggleName{SettingsItemType::SmartHint, "opt_smartHints"},
    ToggleName{SettingsItemType::StartMessage, "opt_startMessage"},
    ToggleName{SettingsItemType::Autocomplete, "opt_autocomplete"},
    ToggleName{SettingsItemType::Vibration, "opt_vibration", false},
};

}  // namespace

void SettingsAnalytics::SendSettingsConditions(const base::ISettings& settings) {
  VardimontAnalytics event = VardimontAnalytics::Create("settings_conditions");
  // The value is read for vibration too, since arguments are evaluated before the call; the flag
  // only keeps it out of the event.
  for (const auto& [item, name, isCondition] : ToggleNames)
    event.AddOptionalParam(name, isCondition, settings.GetValue(item));
  event.Send();
}

// The names are string literals, so the returned view stays valid for the whole run.
std::string_view SettingsAnalytics::GetToggleName(SettingsItemType item) {
  for (const ToggleName& toggle : ToggleNames)
    if (toggle.item == item) return toggle.name;
  return {};
}

// Sends two events for one change: turning off "opt_timer" sends "g_settings_action" with the
// action "opt_timer_off", and then an event that is itself called "opt_timer_off".
void SettingsAnalytics::SendToggleChanged(std::string_view toggleName, bool isOn) {
  // A switch missing from the table has an empty name, and stopping here avoids an event called
  // just "_on" or "_off".
  if (toggleName.empty()) return;
  const std::string action = std::string(toggleName) + (isOn ? "_on" : "_off");
  SendSettingsAction(action);
  VardimontAnalytics::Create(action).Send();
}

void SettingsAnalytics::SendSettingsAction(std::string_view action) {
  VardimontAnalytics::Create("g_settings_action").AddParam("action", action).Send();
}

void SettingsAnalytics::SendOptionsOpen(std::string_view placement) {
  VardimontAnalytics::Create("g_options_display").AddParam("placement", placement).Send();
}

void SettingsAnalytics::SendGameSettings(const ScreenSettings& settings) {
  // Brightness is sent as a percentage, so 0.5 is turned into 50 before it becomes text.
  VardimontAnalytics::Create("game_screen_settings")
      .AddParam("brightness", base::ToText(settings.Brightness * 100))
      .AddParam("theme", settings.Theme)
      .AddParam("dark_mode_sync", settings.DarkModeSync)
      .AddParam("bold_font", settings.BoldFont)
      .Send();
}

void SettingsAnalytics::SendCrossWordFinish(int levelId, int countMistakes, int seconds) {
  VardimontAnalytics::Create("more_screen_crossword_finish")
      .AddParam("levelId", levelId)
      .AddParam("count_mistakes", countMistakes)
      .AddParam("time_1s", seconds)
      .Send();
}

}  // namespace platform
