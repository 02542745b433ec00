/*
 * Combines the list of months with the player's progress and passes the result to the awards
 * manager. Completing a progress migration or receiving new content sends all eligible cups again,
 * while a change in one month's progress updates only that month's cup. Both paths build their
 * values with the same two helpers, and both leave out months whose award_id is 0.
 */
#include "features/daily/packages/cup_awards.h"

#include "features/daily/rules/time_manager.h"
#include "features/daily/wire/month_key.h"

namespace daily {

namespace {

awards::ClaimAwardModel MakeCupClaim(const DailyChallengeMonthData& month,
                                     const DailyChallengeContent& content) {
  // Only the claim of a completed month asks for a sync.
  const bool isSyncRequired = month.IsCompletedMonth;
  return {content.award_id, awards::AwardType::Challenge, isSyncRequired};
}

awards::ChallengeAwardValueModel MakeCupProgress(const DailyChallengeMonthData& month,
                                                 const DailyChallengeContent& content) {
  const int requiredDays = DaysInMonthOf(month.GetDateFromKey());
  // A completed month counts as full, whatever the number of solved days. For February 2024 this
  // gives 29 of 29; if the month isn't completed and 10 days are solved, it gives 10 of 29.
  const int completedDays = month.IsCompletedMonth ? requiredDays : month.CountCompleteDays();
  return {content.award_id, completedDays, requiredDays};
}

}  // namespace

DailyChallengeAwardsManager::DailyChallengeAwardsManager(awards::AwardsManager& awards,
                                                         DailyChallengeDataController& progress,
                                                         DailyChallengeResourceManager& resources)
    : _awards(awards), _progress(progress), _resources(resources) {
  _scope.Listen(progress.MigrationCompleted, [this] { AddAwardsToAwardModule(); });
  _scope.Listen(resources.OnContentUpdated, [this] { AddAwardsToAwardModule(); });
  _scope.Listen(progress.ProgressChanged,
                [this](const auto& month, base::DateTime) { OnMonthProgressChanged(month); });
}

void DailyChallengeAwardsManager::AddAwardsToAwardModule() {
  std::vector<awards::ClaimAwardModel> claims;
  std::vector<awards::ChallengeAwardValueModel> progress;
  for (const DailyChallengeContent& content : _resources.Data().Content) {
    const DailyChallengeMonthData* month = _progress.Data().Find(content.date);
    // A month needs both a progress entry and a cup to be passed on.
    if (!month || content.award_id == 0) continue;
    const auto [monthNumber, year] = month->GetDateAsArray();
    // If today is in May 2024, "6_2024" is skipped, while "5_2024" and "12_2023" are kept.
    const bool isLaterThisYear = year == Today().Year() && monthNumber > Today().Month();
    if (isLaterThisYear) continue;
    claims.push_back(MakeCupClaim(*month, content));
    progress.push_back(MakeCupProgress(*month, content));
  }
  constexpr bool savesAwards = true;
  _awards.ClaimAwards(claims, savesAwards);
  _awards.SetChallengeAwardsValues(progress);
}

void DailyChallengeAwardsManager::OnMonthProgressChanged(const DailyChallengeMonthData& month) {
  // The progress can change for a month that isn't in the content list. There is no award id for
  // it then, so nothing is sent.
  const DailyChallengeContent* content = _resources.GetContentByDate(month.Key);
  if (!content || content->award_id == 0) return;
  _awards.ClaimAward(MakeCupClaim(month, *content));
  _awards.SetChallengeAwardValues(MakeCupProgress(month, *content));
}

}  // namespace daily
