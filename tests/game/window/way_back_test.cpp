// Where the player lands after a level, and what they are told over the win screen.
#include <gmock/gmock.h>

#include "core/settings/profiles.h"
#include "engine/input/input.h"
#include "game/flow/end/are_you_sure_controller.h"
#include "game/flow/end/game_end_controller.h"
#include "game/flow/kinds/game_type_controller.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "tests/game/flow/features.h"
#include "tests/support/played_level.h"

namespace game::tests {
namespace {

using testing::ElementsAre;

class WayBackTest : public test::PlayedLevel {
 protected:
  void SetUp() override {
    StartInMenu();
    Bind<ISudokuDcController>(_days);
    Bind<IEventsCoreWrapper>(_events);
    Bind<ICrocoQuestCache>(_events);
    Bind<ILiveOpsController>(_seasons);
  }
  // What opens, and what features hear meanwhile.
  std::string ComeBack(GameTypeController& games, const std::shared_ptr<ILevelMetaInfo>& info,
                       const std::string& from) {
    auto& windows = Get<ui::WindowsManager>();
    windows.CloseAll();
    _heard.clear();
    Get<CrossSceneData>().From = from;
    games.LoadMainScreen(windows, from, info);
    if (Top() == "start") _heard.emplace_back("menu");
    std::string all;
    for (const std::string& step : _heard) all += (all.empty() ? "" : ", ") + step;
    return all;
  }

  Log _heard;
  Days _days{_heard};
  Events _events{_heard};
  Seasons _seasons{_heard};
};

TEST_F(WayBackTest, LeadsToTheScreenOfItsKindOfGame) {
  enum How { Usual, FromOwnScreen, EventOver, ForcedInMenu };
  using Info = std::shared_ptr<ILevelMetaInfo>;
  const Info ordinary = std::make_shared<DefaultLevelMetaInfo>();
  const Info day = std::make_shared<DcLevelInfo>(DateTime(2026, 1, 31));
  const Info event = std::make_shared<EventsLevelInfo>();
  const Info season = std::make_shared<LiveOpsLevelInfo>();
  for (const auto& [info, how, from, lands] : std::vector<std::tuple<Info, How, std::string, std::string>>{
           {ordinary, Usual, "st_game", "menu"},
           {ordinary, FromOwnScreen, "st_game", "event st_game"},
           {ordinary, FromOwnScreen, "st_win", "menu"},
           {day, Usual, "st_win", "menu"},
           {day, FromOwnScreen, "st_win", "calendar 3 dc_win_screen"},
           {day, FromOwnScreen, "st_game", "calendar 2 dc_win_screen"},
           {day, FromOwnScreen, "force_quit", "calendar 2 force_quit"},
           {day, ForcedInMenu, "force_quit", "menu"},
           {event, Usual, "st_win", "event st_win"},
           {event, Usual, "force_quit", "event force_quit"},
           {event, EventOver, "st_game", "menu"},
           {event, ForcedInMenu, "force_quit", "menu"},
           {season, Usual, "st_win", "season from win"},
           {season, Usual, "force_quit", "season from game"},
           {season, EventOver, "st_game", "menu"},
           {season, ForcedInMenu, "force_quit", "menu"},
           {season, Usual, "math_win", "menu"},
           {std::make_shared<SudokuOfTheDayLevelInfo>(), FromOwnScreen, "st_game", "menu"}}) {
    auto& data = Get<CrossSceneData>();
    data.GameStartedFromCalendar = how != Usual;
    data.StartingGameWindowId = how == Usual ? "start" : "events_core_screen";
    _events.isRunning = _seasons.isRunning = how != EventOver;
    GameTypeController games;
    games.RequestGameStart({}, nullptr, info);
    games.ForceQuitStart(how == ForcedInMenu ? ProjectScenes::Menu : ProjectScenes::Game);
    EXPECT_EQ(ComeBack(games, info, from), lands)
        << base::NameOf(info->GameType()) << " " << how << " " << from;
  }
}

TEST_F(WayBackTest, MakesALostCrocoQuestCountOnce) {
  const auto croco = std::make_shared<EventsLevelInfo>();
  croco->EventType = EventsLevelInfo::CrocoQuest;
  GameTypeController games;
  games.RequestGameStart({}, nullptr, croco);
  games.OnLevelFailed(0.5f);
  EXPECT_EQ(ComeBack(games, croco, "st_game"), "event failed, drop failure, event st_game");
  EXPECT_EQ(ComeBack(games, croco, "st_game"), "event st_game");
}

struct Avatars final : ISudokuAvatarsController {
  void ResetRewardPopups() override { log.emplace_back("no avatars"); }
  Log log;
};

struct WinPopups final : IWinScreenPopupResolver {
  WinPopups(Log& heard, std::optional<int> priority) : log(heard), due(priority) {}
  void SetGameType(GameType type) override { log.emplace_back(base::NameOf(type)); }
  std::optional<int> ShowPopup() override {
    log.emplace_back("popup");
    return due;
  }
  void UpdateValues() override { log.emplace_back("update"); }
  Log& log;
  std::optional<int> due;
};

TEST_F(WayBackTest, PassesTheWinScreenWhereOneFeatureMaySpeak) {
  Avatars avatars;
  Bind<ISudokuAvatarsController>(avatars);
  const auto win = [&](GameType type, std::optional<int> popup) {
    base::GlobalSignals signals;
    GameEndController end(
        {{Get<ui::WindowsManager>(), Get<platform::AdModuleScreenProvider>(),
          Get<platform::RewardedManager>(), Get<StartLevelController>(), Get<AreYouSureController>()},
         _engine.GetInput(),
         Get<core::GameProfileManager>(),
         signals},
        std::make_unique<WinPopups>(avatars.log, popup));
    end.Win(type, std::make_shared<WinScreenSettings>(), {}, {});
    signals.GameViewShown.Invoke();
    return std::exchange(avatars.log, {});
  };
  EXPECT_THAT(win(GameType::Default, {}), ElementsAre("Default", "popup", "no avatars", "update"));
  EXPECT_THAT(win(GameType::LiveOps, IWinScreenPopupResolver::AvatarsPriority),
              ElementsAre("LiveOps", "popup", "update"));
}

}  // namespace
}  // namespace game::tests
