#include "features/awards/screens/awards_gallery.h"

#include "base/collections.h"
#include "base/flags.h"
#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/device/device.h"
#include "features/awards/rules/awards_data_manager.h"
#include "features/awards/sync/awards_meta_manager.h"
#include "ui/texts/hijri_date.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace awards {

AwardsGallery& AwardsGallery::Instance() {
  return core::ProjectContext::Get<AwardsGallery>();
}

bool AwardsGallery::IsOffline() const {
  return _services.device.reachability == engine::Reachability::None;
}

bool AwardsGallery::OpenCalendarForCup(std::uint32_t cupId) const {
  return _services.challenges.OpenCalendar(GetYearParam(cupId), GetMonthParam(cupId));
}

// --- awards

const AwardsCatalogAwardMetaModel* AwardsGallery::FindMeta(std::uint32_t awardId) const {
  return Manager().MetaManager().ProvideMeta(awardId);
}

std::vector<AwardsTabType> AwardsGallery::GetAllTabs() const {
  std::vector<AwardsTabType> tabs;
  if (base::HasFlag(Manager().GetOptions(), ActiveOptions::Challenges))
    tabs.push_back(AwardsTabType::Challenges);
  if (base::HasFlag(Manager().GetOptions(), ActiveOptions::Events)) tabs.push_back(AwardsTabType::Events);
  return tabs;
}

bool AwardsGallery::HasCollectedDailyChallengesAwards() const {
  const auto isShownInGallery = [this](const AwardChallengeModel& cup) {
    const bool isStarted = cup.IsAccepted() || cup.State() == AwardState::Locked;
    return isStarted && FindMeta(cup.AwardId);
  };
  return std::ranges::any_of(Manager().DataManager().Data.ChallengeModels, isShownInGallery);
}

bool AwardsGallery::HasCollectedEventAwards() const {
  return std::ranges::any_of(Manager().DataManager().Data.EventModels, [this](const auto& medal) {
    return medal.IsAccepted() && FindMeta(medal.AwardId);
  });
}

std::vector<GalleryRow> AwardsGallery::GetRows(AwardsTabType tab, int countInRow, bool isInnerMode) const {
  if (tab != AwardsTabType::Challenges)
    return CreateRows(GetCollectedEventAwardsByYears(Manager().GetEventsAwards()), countInRow);
  return CreateRows(
      GetCupsByYears(Manager().GetChallengesAwards(), std::bind_front(&AwardsGallery::FindMeta, this)),
      countInRow, isInnerMode);
}

int AwardsGallery::GetMonthParam(std::uint32_t awardId) const {
  return awards::GetMonthParam(FindMeta(awardId));
}

int AwardsGallery::GetYearParam(std::uint32_t awardId) const {
  return awards::GetYearParam(FindMeta(awardId));
}

int AwardsGallery::GetAwardsCountByType(std::string_view type) const {
  const auto isCounted = [&](const AbstractAwardModel& award) {
    const AwardsCatalogAwardMetaModel* meta = FindMeta(award.AwardId);
    return award.IsAccepted() && meta && meta->Type == type;
  };
  const AwardsDataModel& savedAwards = Manager().DataManager().Data;
  return static_cast<int>(std::ranges::count_if(savedAwards.ChallengeModels, isCounted) +
                          std::ranges::count_if(savedAwards.EventModels, isCounted));
}

// --- texts

std::string GetTabKey(AwardsTabType tab) {
  constexpr std::array Names{"none", "challenges", "events"};
  return std::string("awards_tab_") + Names.at(static_cast<std::size_t>(tab));
}

std::string AwardsGallery::ArabicFix(std::string text) const {
  return ui::ToDisplayText(_services.localization, std::move(text));
}

std::string AwardsGallery::LocalizeSectionHeader(std::string_view key) const {
  return _services.localization.GetValueByKey(key);
}

std::string AwardsGallery::GetLocalization(std::string_view key) const {
  return ArabicFix(_services.localization.GetValueByKey(key));
}

std::string AwardsGallery::GetLocalizedTab(AwardsTabType tab) const {
  const std::string text = GetLocalization(GetTabKey(tab));
  return text.empty() ? GetTabKey(tab) : text;
}

std::string AwardsGallery::GetYearLocalized(int year) const {
  return ArabicFix(std::to_string(year));
}

std::string AwardsGallery::GetMonthLocalized(int month, bool fullname, bool withFix) const {
  const std::string key = base::Format("{0}{1:00}", fullname ? "month_full_" : "month_short_", month);
  return withFix ? GetLocalization(key) : _services.localization.GetValueByKey(key);
}

std::string AwardsGallery::GetProgressTextLocalized(int current, int required) const {
  return ArabicFix(
      base::Format(_services.localization.GetValueByKey("awards_challenges_progress"), current, required));
}

std::string AwardsGallery::GetAwardLocalized(const AbstractAwardModel& award) const {
  const AwardsCatalogAwardMetaModel* meta = FindMeta(award.AwardId);
  if (!meta) return "";
  if (meta->Type == base::NameOf(AwardBackendType::tournaments))
    return GetLocalization("tournaments_award_key");
  return ArabicFix(base::GetSafely(meta->Localization, TitleKey));
}

std::string AwardsGallery::GetNewDateLocalized(int day, int month, int year) const {
  return base::Format(_services.localization.GetValueByKey("awards_date_mask"), day, month, year);
}

std::string AwardsGallery::GetCollectedDateTextLocalized(std::uint64_t seconds) const {
  const base::DateTime date = ToDateTimeFromUnix(seconds);
  if (!_services.localization.IsArabic() || !_services.localization.UseHijriCalendar())
    return ArabicFix(GetNewDateLocalized(date.Day(), date.Month(), date.Year()));
  const ui::HijriDate hijri = ui::ToHijri(date);
  return ArabicFix(GetNewDateLocalized(hijri.Day, hijri.Month, hijri.Year));
}

std::string AwardsGallery::GetLocalizedRetryTitle(bool isOffline) const {
  return GetLocalization(isOffline ? "um_awards_toast_network_no_title"
                                   : "um_awards_toast_network_bad_title");
}

std::string AwardsGallery::GetLocalizedRetryDescription(bool isOffline) const {
  return GetLocalization(isOffline ? "um_awards_toast_network_no_desc" : "um_awards_toast_network_bad_desc");
}

}  // namespace awards
