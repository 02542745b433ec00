// The texts of the current event, which are stored in its packs. Layouts refer to them by localization key.
#pragma once

#include <string>
#include <vector>

#include "base/date_time.h"
#include "ui/texts/localization_controller.h"

namespace seasons {

namespace LiveOpsLKeys {
inline constexpr char liveops_completed_button_ok[] = "liveops_completed_button_ok";
inline constexpr char liveops_completed_title[] = "liveops_completed_title";
inline constexpr char liveops_completed_text[] = "liveops_completed_text";
inline constexpr char liveops_end_nexttime_title[] = "liveops_end_nexttime_title";
inline constexpr char liveops_end_nexttime_text1[] = "liveops_end_nexttime_text1";
inline constexpr char liveops_end_nexttime_text2[] = "liveops_end_nexttime_text2";
inline constexpr char liveops_end_nexttime_button[] = "liveops_end_nexttime_button";
inline constexpr char liveops_notiffication_start_body[] = "liveops_notiffication_start_body";
inline constexpr char liveops_notiffication_day_2_body[] = "liveops_notiffication_day_2_body";
inline constexpr char liveops_notiffication_5daysleft_title[] = "liveops_notiffication_5daysleft_title";
inline constexpr char liveops_notiffication_5daysleft_body[] = "liveops_notiffication_5daysleft_body";
inline constexpr char liveops_notiffication_3daysleft_title[] = "liveops_notiffication_3daysleft_title";
inline constexpr char liveops_notiffication_3daysleft_body[] = "liveops_notiffication_3daysleft_body";
inline constexpr char liveops_notiffication_1dayleft_title[] = "liveops_notiffication_1dayleft_title";
inline constexpr char liveops_notiffication_1dayleft_body[] = "liveops_notiffication_1dayleft_body";
inline constexpr char liveops_active_timer_d[] = "liveops_active_timer_d";
inline constexpr char liveops_active_timer_h[] = "liveops_active_timer_h";
inline constexpr char liveops_active_timer_m[] = "liveops_active_timer_m";
inline constexpr char liveops_active_timer_s[] = "liveops_active_timer_s";
inline constexpr char liveops_postcard_progress[] = "liveops_postcard_progress";
inline constexpr char liveops_notiffication_start_title[] = "liveops_notiffication_start_title";
inline constexpr char liveops_notiffication_day_2_title[] = "liveops_notiffication_day_2_title";
inline constexpr char liveops_counter_mask[] = "liveops_counter_mask";
inline constexpr char liveops_counter_k[] = "liveops_counter_k";
inline constexpr char liveops_counter_m[] = "liveops_counter_m";
inline constexpr char liveops_map_stage_mask[] = "liveops_map_stage_mask";
inline constexpr char liveops_title[] = "liveops_title";
}  // namespace LiveOpsLKeys

namespace LiveOpsLocalization {

ui::LocalizationController& Localization();
bool IsArabic();
void SetCurrentLanguage(std::string_view code);
std::vector<std::string> GetCurrentLanguageAsList();
std::vector<std::string> GetLanguageCodes();

void AddBannerLocalization(ui::LocalizationTextFiles files);
void AddEventLocalization(ui::LocalizationTextFiles files);  // replaces the banner's texts
void RemoveBannerLocalizationIfExists();
void RemoveEventLocalizationIfExists();

// Returns the event's text, or the game's text if the event has none. Empty if the key is unknown.
// LiveOpsLKeys lists the event's keys.
std::string GetTranslation(std::string_view key);
std::string GetEventTitle(bool withFix);

// These functions return text that is ready for display, with Arabic letters in their connected forms.
std::string FixArabic(std::string text);
std::string GetTranslationWithFix(std::string_view key);
std::string FormatTimer(base::TimeSpan left);
std::string FormatMapStageLocker(int stageNumber, int totalCount);
std::string FormatPostcardProgress(int uncoveredCount, int totalCount);
std::string FormatCounterWithFix(bool withPlus, int value);

}  // namespace LiveOpsLocalization

}  // namespace seasons
