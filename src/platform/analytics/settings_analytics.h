// Analytics events of the options menu, the settings, and menu entries such as the rules and the help page.
#pragma once

#include "base/terms/settings.h"
#include "platform/analytics/vardimont_analytics.h"

namespace platform {

struct SettingsAnalytics {
  // Sends a single event with the states of all switches that have a name in analytics, except vibration.
  static void SendSettingsConditions(const base::ISettings& settings);
  // Returns a switch's name in analytics events, such as "opt_timer", or "" if its changes aren't reported.
  static std::string_view GetToggleName(base::SettingsItemType item);
  static void SendToggleChanged(std::string_view toggleName, bool isOn);
  static void SendSettingsAction(std::string_view action);
  // `placement` is the window from which the options were opened.
  static void SendOptionsOpen(std::string_view placement);

  struct ScreenSettings {
    float Brightness = 1;    // 0..1
    std::string_view Theme;  // such as "white"
    int DarkModeSync = 0;
    int BoldFont = 0;  // the number of the selected font style
  };
  static void SendGameSettings(const ScreenSettings& settings);
  static void SendCrossWordFinish(int levelId, int countMistakes, int seconds);

  static void SendSettingsOpen() { Send("g_settings_display"); }
  static void SendAboutOpen() { Send("g_about_display"); }
  static void SendRulesOpen() { Send("g_rules_display"); }
  static void SendHowToPlayOpen() { Send("g_tutorial_main_display"); }
  static void SendHelpOpen() { Send("support_opened"); }
  static void SendMathPuzzleOpen() { Send("g_crossword_display"); }
  static void SendCrossPromoOpen() { Send("g_crosspromo_display"); }
  static void SendOptionsBack() { Send("opt_screen_back"); }
  static void SendOptionsDone() { Send("opt_screen_done"); }
  static void SendCrossWordStart() { Send("more_screen_crossword_start"); }

 private:
  static void Send(const char* eventId) { VardimontAnalytics::Create(eventId).Send(); }
};

}  // namespace platform
