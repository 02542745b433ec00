// The options, the settings and what stands beside them.
#pragma once

#include "base/terms/settings.h"
#include "platform/analytics/vardimont_analytics.h"

namespace platform {

struct SettingsAnalytics {
  // All switches at once.
  static void SendSettingsConditions(const base::ISettings& settings);
  // By these names, such as "opt_timer", analytics knows the switches. Of one without a name nothing is sent.
  static std::string_view GetToggleName(base::SettingsItemType item);
  static void SendToggleChanged(std::string_view toggleName, bool isOn);
  static void SendSettingsAction(std::string_view action);
  static void SendOptionsOpen(std::string_view placement);  // the window that was open before

  struct Look {
    float Brightness = 1;    // 0..1
    std::string_view Theme;  // "white"
    int DarkModeSync = 0;
    int BoldFont = 0;  // which style
  };
  static void SendGameSettings(const Look& look);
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
