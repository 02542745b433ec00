/*
 * Finds a month's award id in the content list and asks the awards manager for the pictures of
 * that award. The current month's pictures are cached once, as soon as the awards and the content
 * are ready; other pictures are loaded on request.
 */
#include "features/daily/packages/cups_provider.h"

#include "features/daily/rules/time_manager.h"

namespace daily {

DailyChallengeCupsProvider::DailyChallengeCupsProvider(DailyChallengeResourceManager& resources,
                                                       awards::AwardsManager& awards)
    : _resources(resources), _awards(awards) {
  // The awards and the content can become ready in any order, so each signal tries again. The
  // direct call below covers the case that everything is ready already.
  for (auto* signal : {&awards.OnInitialized, &awards.OnDataActualized, &resources.OnContentUpdated})
    _cacheTriggers.Listen(*signal, [this] { TryCacheCupsForCurrentMonth(); });
  TryCacheCupsForCurrentMonth();
}

void DailyChallengeCupsProvider::TryCacheCupsForCurrentMonth() {
  const DailyChallengeContent* content = _resources.GetContentByDate(Today());
  if (!_awards.IsInitialized() || !_awards.DataActualized() || !content) return;
  // Stops listening, so that later signals don't request the same pictures again.
  _cacheTriggers.Clear();
  _awards.CacheSprite(content->award_id, awards::AwardResourceType::Thumbnail);
  _awards.CacheSprite(content->award_id, awards::AwardResourceType::Fullscreen);
}

base::Subscription DailyChallengeCupsProvider::LoadCupSprite(
    base::DateTime month, awards::AwardResourceType type, engine::PictureCallback onSuccess,
    std::function<void(bool monthHasCup)> onFailure) {
  const DailyChallengeContent* content = _resources.GetContentByDate(month);
  // Only a month missing from the list is an error; a month without a cup is normal and isn't
  // reported.
  if (!content)
    DailyChallengeAnalytics::DailyChallengeError(ErrorCode::NoExpectedData, std::to_string(month.Month()),
                                                 ErrorType::cup);
  const bool monthHasCup = content && content->award_id != 0;
  if (!monthHasCup) {
    onFailure(monthHasCup);
    return {};
  }
  const engine::PictureRequest requestPicture = _awards.SpriteRequest(content->award_id, type);
  return requestPicture([=](engine::SharedPicture picture) {
    if (picture)
      onSuccess(std::move(picture));
    else
      onFailure(monthHasCup);
  });
}

void DailyChallengeCupsProvider::CacheHResCupForMonth(std::string_view monthKey) {
  const DailyChallengeContent* content = _resources.GetContentByDate(monthKey);
  // Does nothing if the awards or the month aren't ready, and doesn't try again later.
  if (content && _awards.IsInitialized())
    _awards.CacheSprite(content->award_id, awards::AwardResourceType::Fullscreen);
}

}  // namespace daily
