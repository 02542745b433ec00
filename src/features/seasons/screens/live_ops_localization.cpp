#include "features/seasons/screens/live_ops_localization.h"

#include "base/text.h"
#include "core/services/project_context.h"
#include "ui/texts/countdown_text.h"
#include "ui/texts/counter_text.h"
#include "ui/texts/plain_text.h"

namespace seasons::LiveOpsLocalization {

namespace {
constexpr std::string_view Table = "liveops";
constexpr std::string_view BannerProvider = "banner";
constexpr std::string_view FullProvider = "full";

void RemoveProvider(std::string_view name) {
  // The localization may already be destroyed while the game shuts down.
  if (auto* localization = ui::LocalizationController::Instance())
    localization->TryRemoveProvider(Table, name);
}

void AddProvider(std::string_view name, ui::LocalizationTextFiles files) {
  constexpr int Priority = 0;
  RemoveProvider(name);
  auto provider = std::make_unique<ui::AdditionalLocalizationTextFileProvider>(
      std::string(Table), std::string(name), std::move(files), Priority);
  Localization().TryAddAdditionalProvider(std::move(provider));
}

std::string FormatFraction(LiveOpsLKeys key, int partCount, int totalCount) {
  const std::string mask = GetTranslation(key);
  return FixArabic(base::Format(mask.empty() ? "{0}/{1}" : mask, partCount, totalCount));
}
}  // namespace

ui::LocalizationController& Localization() {
  return core::ProjectContext::Get<ui::LocalizationController>();
}
bool IsArabic() {
  return Localization().IsArabic();
}
void SetCurrentLanguage(std::string_view code) {
  Localization().SetLanguage(code);
}
std::vector<std::string> GetCurrentLanguageAsList() {
  return {Localization().GetActual()};
}
std::vector<std::string> GetLanguageCodes() {
  return Localization().GetLanguagesListUnique();
}

void AddBannerLocalization(ui::LocalizationTextFiles files) {
  AddProvider(BannerProvider, std::move(files));
}
void AddEventLocalization(ui::LocalizationTextFiles files) {
  RemoveBannerLocalizationIfExists();
  AddProvider(FullProvider, std::move(files));
}
void RemoveBannerLocalizationIfExists() {
  RemoveProvider(BannerProvider);
}
void RemoveEventLocalizationIfExists() {
  RemoveProvider(FullProvider);
}

std::string GetTranslation(std::string_view key) {
  return Localization().GetValueByKey(key, Table, true);
}
std::string GetTranslation(LiveOpsLKeys key) {
  return GetTranslation(base::NameOf(key));
}
std::string GetEventTitle(bool withFix) {
  return withFix ? GetTranslationWithFix(LiveOpsLKeys::liveops_title)
                 : GetTranslation(LiveOpsLKeys::liveops_title);
}

std::string FixArabic(std::string text) {
  return ui::ToDisplayText(Localization(), std::move(text));
}
std::string GetTranslationWithFix(LiveOpsLKeys key) {
  return FixArabic(GetTranslation(key));
}
std::string FormatTimer(base::TimeSpan left) {
  return ui::FormatCountdown(left, ui::TimeUnits::Read(Localization(), "liveops_active_timer_", Table));
}
std::string FormatMapStageLocker(int stageNumber, int totalCount) {
  return FormatFraction(LiveOpsLKeys::liveops_map_stage_mask, stageNumber, totalCount);
}
std::string FormatPostcardProgress(int uncoveredCount, int totalCount) {
  return FormatFraction(LiveOpsLKeys::liveops_postcard_progress, uncoveredCount, totalCount);
}
std::string FormatCounterWithFix(bool withPlus, int value) {
  return ui::FormatCounter(value, ui::CounterTexts::Read(Localization(), "liveops_counter_", Table),
                           withPlus);
}

}  // namespace seasons::LiveOpsLocalization
