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
constexpr StartStep Frame(void (*bind)(Binding&)) {
  return {{}, bind, nullptr};
}

constexpr StartStep Feature(std::string_view name, void (*bind)(Binding&),
                            void (*registerTypes)(engine::Types&) = nullptr) {
  return {name, bind, registerTypes};
}

// clang-format off
constexpr std::array First{
    Frame(BindSystem),
    Frame(TellWhenNothingIsSaved),
    Frame(BindServers),
    Frame(BindAppController),
    Frame(BindTestGroups),
    Frame(BindRemoteConfiguration),
    Frame(BindDevice),
    Frame(BindAdvertisements),
    Frame(BindSupportDesk),
    Frame(BindFolders),
    Frame(BindStoredValues),
    Frame(BindSaveFiles),
    Frame(BindOrientation),
    Frame(BindThemes),
    Frame(BindSignals),
};

constexpr std::array Second{
    Frame(BindCrashReports),
    Frame(BindFocus),
    Feature("seasons", seasons::BindListener),
    Feature("me", me::BindPanes),
    Frame(BindNotifications),
    Frame(BindOtherApplications),
    Frame(BindSettings),
    Frame(FollowScreenAutoLock),
    Frame(BindWindowHistory),
    Frame(BindDatabase),
    Frame(BindSaveManagers),
    Frame(BindCrossSceneData),
    Feature("statistics", statistics::Bind, statistics::RegisterTypes),
    Frame(BindDeviceType),
    Frame(BindTexts),
    Frame(BindContentDelivery),
    Frame(BindFonts),
    Frame(BindProfiles),
    Frame(BindFeatures),
    Frame(BindMainWindows),
    Frame(BindUploads),
    Frame(BindSounds),
    Feature("math", math::Bind, math::RegisterTypes),
    Frame(BindScreenTracker),
};

constexpr std::array Third{
    Frame(BindPopups),
    Frame(BindOwnTests),
    Frame(BindHints),
    Frame(BindDifficulties),
    Frame(BindLevels),
    Frame(BindUserLevel),
    Frame(BindLevelOrder),
    Feature("score_animation", score_animation::Bind, score_animation::RegisterTypes),
    Frame(BindStyles),
    Feature("unlock", unlock::Bind, unlock::RegisterTypes),
    Frame(BindScoreRules),
    Frame(BindWebRequests),
    Frame(BindAreYouSure),
    Frame(BindRewards),
    Frame(BindTabs),
    Frame(BindTutorial),
    Feature("tutorial", tutorial::Bind, tutorial::RegisterTypes),
    Feature("session_analytics", session_analytics::Bind),
    Feature("countdown", countdown::Bind, countdown::RegisterTypes),
    Feature("win_rate", win_rate::Bind, win_rate::RegisterTypes),
    Frame(BindAdWarning),
    Frame(BindCrossPromo),
    Feature("cross_promo", cross_promo::Bind, cross_promo::RegisterTypes),
    Frame(BindSleepController),
    Frame(BindStartOfLevels),
    Frame(BindNetwork),
    Frame(BindPlay),
    Frame(BindGameTypes),
    Frame(BindEventLevels),
    Frame(BindGameWindow),
    Feature("fast_mode_tooltip", fast_mode_tooltip::Bind, fast_mode_tooltip::RegisterTypes),
    Frame(BindMenu),
    Feature("awards", awards::Bind, awards::RegisterTypes),
    Feature("me", me::Bind, me::RegisterTypes),
    Feature("avatars", avatars::Bind, avatars::RegisterTypes),
    Feature("daily", daily::Bind, daily::RegisterTypes),
    Feature("seasons", seasons::Bind, seasons::RegisterTypes),
    Feature("rating", rating::Bind, rating::RegisterTypes),
    Feature("trends", trends::Bind, trends::RegisterTypes),
    Frame(BindServerLinks),
    Feature("tournaments", tournaments::Bind, tournaments::RegisterTypes),
    Feature("events", events::Bind, events::RegisterTypes),
    Feature("team_race", team_race::Bind, team_race::RegisterTypes),
    Feature("croco", croco::Bind, croco::RegisterTypes),
    Feature("book", book::Bind, book::RegisterTypes),
    Feature("holiday", holiday::Bind, holiday::RegisterTypes),
    Feature("events", events::Start),
    Feature("puzzle_of_the_day", puzzle_of_the_day::Bind, puzzle_of_the_day::RegisterTypes),
    Feature("best_scores", best_scores::Bind, best_scores::RegisterTypes),
    Frame(BindDeepLinks),
    Frame(FollowRemovalOfData),
    Frame(FollowSessions),
    Frame(GiveBonusHints),
    Feature("stars", stars::Bind, stars::RegisterTypes),
    Feature("ranks", ranks::Bind, ranks::RegisterTypes),
    Frame(BindWinScreenContent),
    Frame(AskForNotifications),
};
// clang-format on
}  // namespace

std::span<const StartStep> WaveOne() {
  return First;
}

std::span<const StartStep> WaveTwo() {
  return Second;
}

std::span<const StartStep> WaveThree() {
  return Third;
}

}  // namespace app
