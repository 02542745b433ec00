// The texts of the current event, which are stored in its packs. Layouts refer to them by localization key.
#pragma once

#include <string>
#include <vector>

#include "base/date_time.h"
#include "base/enum_names.h"
#include "ui/texts/localization_controller.h"

namespace seasons {

// The keys of the texts that the code itself uses. Layouts refer to others.
enum class LiveOpsLKeys {
  liveops_completed_button_ok,
  liveops_completed_title,
  liveops_completed_text,
  liveops_end_nexttime_title,
  liveops_end_nexttime_text1,
  liveops_end_nexttime_text2,
  liveops_end_nexttime_button,
  liveops_notiffication_start_body,
  liveops_notiffication_day_2_body,
  liveops_notiffication_5daysleft_title,
  liveops_notiffication_5daysleft_body,
  liveops_notiffication_3daysleft_title,
  liveops_notiffication_3daysleft_body,
  liveops_notiffication_1dayleft_title,
  liveops_notiffication_1dayleft_body,
  liveops_active_timer_d,
  liveops_active_timer_h,
  liveops_active_timer_m,
  liveops_active_timer_s,
  liveops_postcard_progress,
  liveops_notiffication_start_title,
  liveops_notiffication_day_2_title,
  liveops_counter_mask,
  liveops_counter_k,
  liveops_counter_m,
  liveops_map_stage_mask,
  liveops_title,
};
constexpr auto NamesOf(LiveOpsLKeys) {
  using enum LiveOpsLKeys;
  return base::EnumNames<LiveOpsLKeys>({
      {liveops_completed_button_ok, "liveops_completed_button_ok"},
      {liveops_completed_title, "liveops_completed_title"},
      {liveops_completed_text, "liveops_completed_text"},
      {liveops_end_nexttime_title, "liveops_end_nexttime_title"},
      {liveops_end_nexttime_text1, "liveops_end_nexttime_text1"},
      {liveops_end_nexttime_text2, "liveops_end_nexttime_text2"},
      {liveops_end_nexttime_button, "liveops_end_nexttime_button"},
      {liveops_notiffication_start_body, "liveops_notiffication_start_body"},
      {liveops_notiffication_day_2_body, "liveops_notiffication_day_2_body"},
      {liveops_notiffication_5daysleft_title, "liveops_notiffication_5daysleft_title"},
      {liveops_notiffication_5daysleft_body, "liveops_notiffication_5daysleft_body"},
      {liveops_notiffication_3daysleft_title, "liveops_notiffication_3daysleft_title"},
      {liveops_notiffication_3daysleft_body, "liveops_notiffication_3daysleft_body"},
      {liveops_notiffication_1dayleft_title, "liveops_notiffication_1dayleft_title"},
      {liveops_notiffication_1dayleft_body, "liveops_notiffication_1dayleft_body"},
      {liveops_active_timer_d, "liveops_active_timer_d"},
      {liveops_active_timer_h, "liveops_active_timer_h"},
      {liveops_active_timer_m, "liveops_active_timer_m"},
      {liveops_active_timer_s, "liveops_active_timer_s"},
      {liveops_postcard_progress, "liveops_postcard_progress"},
      {liveops_notiffication_start_title, "liveops_notiffication_start_title"},
      {liveops_notiffication_day_2_title, "liveops_notiffication_day_2_title"},
      {liveops_counter_mask, "liveops_counter_mask"},
      {liveops_counter_k, "liveops_counter_k"},
      {liveops_counter_m, "liveops_counter_m"},
      {liveops_map_stage_mask, "liveops_map_stage_mask"},
      {liveops_title, "liveops_title"},
  });
}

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
std::string GetTranslation(std::string_view key);
std::string GetTranslation(LiveOpsLKeys key);
std::string GetEventTitle(bool withFix);

// These functions return text that is ready for display, with Arabic letters in their connected forms.
std::string FixArabic(std::string text);
std::string GetTranslationWithFix(LiveOpsLKeys key);
std::string FormatTimer(base::TimeSpan left);
std::string FormatMapStageLocker(int stageNumber, int totalCount);
std::string FormatPostcardProgress(int uncoveredCount, int totalCount);
std::string FormatCounterWithFix(bool withPlus, int value);

}  // namespace LiveOpsLocalization

}  // namespace seasons
