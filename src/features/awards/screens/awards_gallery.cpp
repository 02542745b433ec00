/*
 * Answers the questions of the gallery's screens by joining the saved awards with their catalogue
 * entries. FindMeta is the link between the two: where it returns null, an award isn't counted,
 * has no title, and has −1 as its year and month. GetRows groups the manager's awards by year and
 * passes them on to CreateRows. No results are kept here, so each call works on the current data.
 */
#include "features/awards/screens/awards_gallery.h"

#include "base/collections.h"
#include "base/flags.h"
#include "core/services/project_context.h"
#include "engine/device/device.h"
#include "features/awards/rules/awards_data_manager.h"
#include "features/awards/sync/awards_meta_manager.h"

namespace awards {

AwardsGallery* AwardsGallery::Instance() {
  return core::ProjectContext::GetInstance<AwardsGallery>();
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
  // The order of these checks is the order of the tabs in the result.
  if (base::HasFlag(Manager().GetOptions(), ActiveOptions::Challenges))
    tabs.push_back(AwardsTabType::Challenges);
  if (base::HasFlag(Manager().GetOptions(), ActiveOptions::Events)) tabs.push_back(AwardsTabType::Events);
  return tabs;
}

bool AwardsGallery::HasCollectedDailyChallengesAwards() const {
  const auto isShownInGallery = [this](const AwardChallengeModel& cup) {
    // Locked cups count too, so the result can be true before the player has collected any cup.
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
  // Every tab except Challenges gets medals, and isInnerMode has no effect on them.
  if (tab != AwardsTabType::Challenges)
    return CreateRows(GetCollectedEventAwardsByYears(Manager().GetEventsAwards()), countInRow);
  return CreateRows(
      GetCupsByYears(Manager().GetChallengesAwards(), std::bind_front(&AwardsGallery::FindMeta, this)),
      countInRow, isInnerMode);
}

int AwardsGallery::GetMonthParam(std::uint32_t awardId) const {
  // The namespace is required, because the member function of the same name hides the free one.
  return awards::GetMonthParam(FindMeta(awardId));
}

int AwardsGallery::GetYearParam(std::uint32_t awardId) const {
  return awards::GetYearParam(FindMeta(awardId));
}

// Compares the type with the text in the catalogue, not with the number in the saved award, and
// adds up the matches from both lists.
int AwardsGallery::GetAwardsCountByType(std::string_view type) const {
  const auto isCounted = [&](const AbstractAwardModel& award) {
    const AwardsCatalogAwardMetaModel* meta = FindMeta(award.AwardId);
    return award.IsAccepted() && meta && meta->Type == type;
  };
  const AwardsDataModel& savedAwards = Manager().DataManager().Data;
  return static_cast<int>(std::ranges::count_if(savedAwards.ChallengeModels, isCounted) +
                          std::ranges::count_if(savedAwards.EventModels, isCounted));
}

std::string AwardsGallery::GetAwardLocalized(const AbstractAwardModel& award) const {
  const AwardsCatalogAwardMetaModel* meta = FindMeta(award.AwardId);
  if (!meta) return "";
  // Tournament awards share one translation. Other titles come from the catalogue and still have
  // to pass through ArabicFix.
  if (meta->Type == base::NameOf(AwardBackendType::tournaments))
    return _texts.GetLocalization("tournaments_award_key");
  return _texts.ArabicFix(base::GetSafely(meta->Localization, TitleKey));
}

}  // namespace awards
