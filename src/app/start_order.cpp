/*
 * Holds the startup order as three constant tables, one for each wave. A table entry is either a
 * core step, which has no feature name, or a feature step, whose name links it to the other
 * entries of the same feature. The name decides whether the step is selected, where the third wave
 * can pause, and which steps are dropped together after a failure. The position in a table is the
 * order of execution, so moving an entry changes which services exist when its binder runs.
 * Component types are registered separately, before the first binder runs.
 */
#include "app/start_order.h"

#include "app/binders/binders.h"
#include "features/avatars/feature.h"
#include "features/awards/feature.h"
#include "features/best_scores/feature.h"
#include "features/book/feature.h"
#include "features/countdown/feature.h"
#include "features/croco/feature.h"
#include "features/cross_promo/feature.h"
#include "features/daily/feature.h"
#include "features/events/feature.h"
#include "features/fast_mode_tooltip/feature.h"
#include "features/holiday/feature.h"
#include "features/math/feature.h"
#include "features/me/feature.h"
#include "features/puzzle_of_the_day/feature.h"
#include "features/ranks/feature.h"
#include "features/rating/feature.h"
#include "features/score_animation/feature.h"
#include "features/seasons/feature.h"
#include "features/session_analytics/feature.h"
#include "features/stars/feature.h"
#include "features/statistics/feature.h"
#include "features/team_race/feature.h"
#include "features/tournaments/feature.h"
#include "features/trends/feature.h"
#include "features/tutorial/feature.h"
#include "features/unlock/feature.h"
#include "features/win_rate/feature.h"

namespace app {

namespace {
// The empty name keeps the step in every selection of features. It also means that a failure isn't
// contained as it is for a feature: it either ends the launch or is reported as the failure of a
// core part.
constexpr StartStep CoreStep(void (*bind)(Binding&)) {
  return {{}, bind, nullptr};
}

// All steps of one feature must use exactly the same name, because the step runner keeps its
// record of services, subscriptions and failure under that name. A feature without components of
// its own, or a further entry of a feature that already registers them, leaves out
// `registerTypes`.
constexpr StartStep FeatureStep(std::string_view name, void (*bind)(Binding&),
                                void (*registerTypes)(engine::Types&) = nullptr) {
  return {name, bind, registerTypes};
}

// clang-format off
constexpr std::array LaunchWaveSteps{
    CoreStep(BindSystem),
    CoreStep(AlertAboutFailedSaves),
    CoreStep(BindServers),
    CoreStep(BindAppController),
    CoreStep(BindAbTestGroups),
    CoreStep(BindRemoteConfiguration),
    CoreStep(BindDevice),
    CoreStep(BindAdvertisements),
    CoreStep(BindSupportDesk),
    CoreStep(BindFolders),
    CoreStep(BindStoredValues),
    CoreStep(BindSaveFiles),
    CoreStep(BindOrientation),
    CoreStep(BindThemes),
    CoreStep(BindSignals),
};

// "seasons" and "me" have an early step here and their main step in the third wave. If the early
// step fails, the main one is skipped; if the main one fails, the services and subscriptions of
// the early one are removed as well. "statistics" and "math" are started completely in this wave.
constexpr std::array ConsentWaveSteps{
    CoreStep(BindCrashReports),
    CoreStep(BindFocus),
    FeatureStep("seasons", seasons::BindListener),
    FeatureStep("me", me::BindPanes),
    // Must run before the features that add notifications. When the game loses focus, the old notifications
    // must be cancelled before the features add new ones.
    CoreStep(BindNotifications),
    CoreStep(BindOtherApplications),
    CoreStep(BindSettings),
    CoreStep(ApplyScreenAutoLockSetting),
    CoreStep(BindWindowHistory),
    CoreStep(BindDatabase),
    CoreStep(BindSaveManagers),
    CoreStep(BindCrossSceneData),
    FeatureStep("statistics", statistics::Bind, statistics::RegisterTypes),
    CoreStep(BindDeviceType),
    CoreStep(BindTexts),
    CoreStep(BindContentDelivery),
    CoreStep(BindFonts),
    CoreStep(BindProfiles),
    CoreStep(BindFeatures),
    CoreStep(BindMainWindows),
    CoreStep(BindUploads),
    CoreStep(BindSounds),
    FeatureStep("math", math::Bind, math::RegisterTypes),
    CoreStep(BindScreenTracker),
};

// Without an interruption, this wave is spread over two frames, and the first entry named "awards"
// marks the border: the steps from BindPopups to BindMenu run in the first frame, and "awards" and
// everything after it in the second. Moving or renaming that entry shifts the work between the
// frames. "events" appears twice: events::Start runs only after team_race, croco, book and holiday
// have been bound. Its second entry registers no types, since the first one already does.
constexpr std::array ConfigurationWaveSteps{
    // Must run before the features that add their popups.
    CoreStep(BindPopups),
    CoreStep(BindGameAbTests),
    CoreStep(BindHints),
    CoreStep(CompensateForRemovedDifficulties),
    CoreStep(BindLevels),
    CoreStep(BindUserLevel),
    CoreStep(BindLevelOrder),
    CoreStep(BindStyles),
    FeatureStep("unlock", unlock::Bind, unlock::RegisterTypes),
    CoreStep(BindScoreRules),
    CoreStep(BindWebRequests),
    CoreStep(BindAreYouSure),
    CoreStep(BindRewardedAds),
    CoreStep(BindTabs),
    CoreStep(BindTutorial),
    FeatureStep("tutorial", tutorial::Bind, tutorial::RegisterTypes),
    FeatureStep("session_analytics", session_analytics::Bind),
    FeatureStep("countdown", countdown::Bind, countdown::RegisterTypes),
    FeatureStep("win_rate", win_rate::Bind),
    CoreStep(BindAdWarning),
    CoreStep(BindCrossPromo),
    FeatureStep("cross_promo", cross_promo::Bind, cross_promo::RegisterTypes),
    CoreStep(BindReturnAfterAbsence),
    CoreStep(BindStartOfLevels),
    CoreStep(BindNetwork),
    CoreStep(BindGameplayServices),
    // Must run before the features that add their own game types.
    CoreStep(BindGameTypes),
    CoreStep(BindEventLevels),
    CoreStep(BindGameWindow),
    FeatureStep("score_animation", score_animation::Bind, score_animation::RegisterTypes),
    FeatureStep("fast_mode_tooltip", fast_mode_tooltip::Bind, fast_mode_tooltip::RegisterTypes),
    CoreStep(BindMenu),
    FeatureStep("awards", awards::Bind, awards::RegisterTypes),
    FeatureStep("me", me::Bind, me::RegisterTypes),
    FeatureStep("avatars", avatars::Bind, avatars::RegisterTypes),
    FeatureStep("daily", daily::Bind, daily::RegisterTypes),
    FeatureStep("seasons", seasons::Bind, seasons::RegisterTypes),
    FeatureStep("rating", rating::Bind, rating::RegisterTypes),
    FeatureStep("trends", trends::Bind, trends::RegisterTypes),
    CoreStep(BindServerLinks),
    FeatureStep("tournaments", tournaments::Bind, tournaments::RegisterTypes),
    FeatureStep("events", events::Bind, events::RegisterTypes),
    FeatureStep("team_race", team_race::Bind, team_race::RegisterTypes),
    FeatureStep("croco", croco::Bind, croco::RegisterTypes),
    FeatureStep("book", book::Bind, book::RegisterTypes),
    FeatureStep("holiday", holiday::Bind, holiday::RegisterTypes),
    FeatureStep("events", events::Start),
    FeatureStep("puzzle_of_the_day", puzzle_of_the_day::Bind, puzzle_of_the_day::RegisterTypes),
    FeatureStep("best_scores", best_scores::Bind, best_scores::RegisterTypes),
    CoreStep(BindDeepLinks),
    CoreStep(DeleteDataOnRequest),
    CoreStep(HandleSessionChanges),
    CoreStep(AddBonusHintsFromConfig),
    FeatureStep("stars", stars::Bind, stars::RegisterTypes),
    FeatureStep("ranks", ranks::Bind, ranks::RegisterTypes),
    CoreStep(BindWinScreenContent),
    // Must run last. This request also makes the device send its first session message, and all services must
    // have subscribed to these messages by then.
    CoreStep(AskForNotifications),
};
// clang-format on
}  // namespace

// This wave consists of core steps only, so a selection of features doesn't shorten it. The spans
// returned by these three functions refer to constants and stay valid as long as the program runs.
std::span<const StartStep> LaunchWave() {
  return LaunchWaveSteps;
}

std::span<const StartStep> ConsentWave() {
  return ConsentWaveSteps;
}

// Callers may remember a position in this wave between calls, because its content and order never
// change at run time.
std::span<const StartStep> ConfigurationWave() {
  return ConfigurationWaveSteps;
}

}  // namespace app
