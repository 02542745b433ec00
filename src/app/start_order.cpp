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
constexpr StartStep Basic(void (*bind)(Binding&)) {
  return {{}, bind, nullptr};
}

constexpr StartStep Feature(std::string_view name, void (*bind)(Binding&),
                            void (*registerTypes)(engine::Types&) = nullptr) {
  return {name, bind, registerTypes};
}

// clang-format off
constexpr std::array First{
    Basic(BindSystem),
    Basic(AlertAboutFailedSaves),
    Basic(BindServers),
    Basic(BindAppController),
    Basic(BindTestGroups),
    Basic(BindRemoteConfiguration),
    Basic(BindDevice),
    Basic(BindAdvertisements),
    Basic(BindSupportDesk),
    Basic(BindFolders),
    Basic(BindStoredValues),
    Basic(BindSaveFiles),
    Basic(BindOrientation),
    Basic(BindThemes),
    Basic(BindSignals),
};

constexpr std::array Second{
    Basic(BindCrashReports),
    Basic(BindFocus),
    Feature("seasons", seasons::BindListener),
    Feature("me", me::BindPanes),
    Basic(BindNotifications),
    Basic(BindOtherApplications),
    Basic(BindSettings),
    Basic(FollowScreenAutoLock),
    Basic(BindWindowHistory),
    Basic(BindDatabase),
    Basic(BindSaveManagers),
    Basic(BindCrossSceneData),
    Feature("statistics", statistics::Bind, statistics::RegisterTypes),
    Basic(BindDeviceType),
    Basic(BindTexts),
    Basic(BindContentDelivery),
    Basic(BindFonts),
    Basic(BindProfiles),
    Basic(BindFeatures),
    Basic(BindMainWindows),
    Basic(BindUploads),
    Basic(BindSounds),
    Feature("math", math::Bind, math::RegisterTypes),
    Basic(BindScreenTracker),
};

constexpr std::array Third{
    Basic(BindPopups),
    Basic(BindOwnTests),
    Basic(BindHints),
    Basic(BindDifficulties),
    Basic(BindLevels),
    Basic(BindUserLevel),
    Basic(BindLevelOrder),
    Feature("score_animation", score_animation::Bind, score_animation::RegisterTypes),
    Basic(BindStyles),
    Feature("unlock", unlock::Bind, unlock::RegisterTypes),
    Basic(BindScoreRules),
    Basic(BindWebRequests),
    Basic(BindAreYouSure),
    Basic(BindRewards),
    Basic(BindTabs),
    Basic(BindTutorial),
    Feature("tutorial", tutorial::Bind, tutorial::RegisterTypes),
    Feature("session_analytics", session_analytics::Bind),
    Feature("countdown", countdown::Bind, countdown::RegisterTypes),
    Feature("win_rate", win_rate::Bind, win_rate::RegisterTypes),
    Basic(BindAdWarning),
    Basic(BindCrossPromo),
    Feature("cross_promo", cross_promo::Bind, cross_promo::RegisterTypes),
    Basic(BindSleepController),
    Basic(BindStartOfLevels),
    Basic(BindNetwork),
    Basic(BindPlay),
    Basic(BindGameTypes),
    Basic(BindEventLevels),
    Basic(BindGameWindow),
    Feature("fast_mode_tooltip", fast_mode_tooltip::Bind, fast_mode_tooltip::RegisterTypes),
    Basic(BindMenu),
    Feature("awards", awards::Bind, awards::RegisterTypes),
    Feature("me", me::Bind, me::RegisterTypes),
    Feature("avatars", avatars::Bind, avatars::RegisterTypes),
    Feature("daily", daily::Bind, daily::RegisterTypes),
    Feature("seasons", seasons::Bind, seasons::RegisterTypes),
    Feature("rating", rating::Bind, rating::RegisterTypes),
    Feature("trends", trends::Bind, trends::RegisterTypes),
    Basic(BindServerLinks),
    Feature("tournaments", tournaments::Bind, tournaments::RegisterTypes),
    Feature("events", events::Bind, events::RegisterTypes),
    Feature("team_race", team_race::Bind, team_race::RegisterTypes),
    Feature("croco", croco::Bind, croco::RegisterTypes),
    Feature("book", book::Bind, book::RegisterTypes),
    Feature("holiday", holiday::Bind, holiday::RegisterTypes),
    Feature("events", events::Start),
    Feature("puzzle_of_the_day", puzzle_of_the_day::Bind, puzzle_of_the_day::RegisterTypes),
    Feature("best_scores", best_scores::Bind, best_scores::RegisterTypes),
    Basic(BindDeepLinks),
    Basic(FollowRemovalOfData),
    Basic(FollowSessions),
    Basic(GiveBonusHints),
    Feature("stars", stars::Bind, stars::RegisterTypes),
    Feature("ranks", ranks::Bind, ranks::RegisterTypes),
    Basic(BindWinScreenContent),
    Basic(AskForNotifications),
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
