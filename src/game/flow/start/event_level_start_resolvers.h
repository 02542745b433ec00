// From a tap on a level of an event to the game: offers to continue its saved game, or else finds the puzzle
// that belongs to that level. The puzzles are the game's own.
//
//   EventsLevelStartResolver _resolver{project.Get<EventLevelServices>()};
//   _resolver.RequestLevelStart({.EventId = 12, .LevelId = "3", .Difficulty = Hard, .LevelNum = 3,
//                                .LevelInfo = info, .PlayButton = button, .EventType = 106});
#pragma once

#include "base/scope.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/live_ops_level_locker.h"
#include "game/levels/next_level_providers.h"
#include "game/levels/user_level_resolver.h"
#include "ui/popups/client_action_sheet.h"

namespace game {

// Bound by the frame; all of it outlives the resolvers.
struct EventLevelServices {
  StartLevelController& LevelController;
  ILiveOpsSaveManager& Saves;
  ILastGameResultStore& LastResult;
  LiveOpsLevelLocker& Locker;
  ILevelProvider& Levels;
  core::IDataProvider& Store;
  const UserLevelServices& UserLevel;
  base::Path EventExclusionsFile;
};

struct EventLevelRequest {
  int EventId = 0;
  std::string LevelId;  // its saved game is found by this
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int LevelNum = 0;  // its puzzle by this
  std::shared_ptr<ILevelMetaInfo> LevelInfo;
  base::Ref<engine::Node> PlayButton;  // on tablets the sheet points at it
  unsigned EventType = 0;              // 0 for seasonal events
  std::optional<ui::EventActionSheetData> ColorData;
  bool UseAnyLevel = false;  // the event counts ordinary levels
};

class EventLevelStartResolverBase {
 public:
  virtual ~EventLevelStartResolverBase() = default;

  // False when neither a level starts nor the sheet opens.
  virtual bool RequestLevelStart(const EventLevelRequest& request);
  // For designers: the puzzle with this id, whatever was saved.
  bool RequestLevelStartDebug(int eventId, int levelId, base::LevelDifficulty difficulty,
                              std::shared_ptr<ILevelMetaInfo> levelInfo);
  std::optional<LevelProgress> IsProgressExists(int eventId, const std::string& levelId) const;

 protected:
  struct Screen {
    std::string_view EventWindowId;  // where the player comes back to
    std::string_view FromWindowId;
    bool OpenPreviousScreen = false;  // when the sheet closes
  };
  EventLevelStartResolverBase(const EventLevelServices& services, Screen screen)
      : _services(services), _screen(screen) {}

  virtual INextLevelProvider& LevelProvider() = 0;
  virtual base::GameMode EventGameMode() const = 0;
  virtual ui::WindowsManager* WindowsManager() const = 0;
  virtual float ActionSheetOffsetY(const EventLevelRequest& request) const = 0;
  virtual void UpdateLimits(LevelConfig& /*config*/) const {}  // of every game that begins anew
  virtual void AfterOpenActionSheet() {}
  virtual void OnCloseActionSheet() {}
  virtual void OnHideEventUi() {}

  void StartGame(LevelConfig config, std::shared_ptr<LevelData> data,
                 std::shared_ptr<ILevelMetaInfo> levelInfo);

  const EventLevelServices _services;

 private:
  bool OpenActionSheet(const EventLevelRequest& request, const LevelProgress& saved);

  Screen _screen;
  base::Scope _scope;
};

// For timed events: puzzles at random, none twice in an event.
class EventsLevelStartResolver final : public EventLevelStartResolverBase {
 public:
  explicit EventsLevelStartResolver(const EventLevelServices& services);

  // The team race and every request for any level continue the ordinary game, or begin one.
  bool RequestLevelStart(const EventLevelRequest& request) override;
  // For all games that begin from now on; -1 leaves the puzzle's own.
  void SetTimeLimits(int timeLimit, int mistakes);
  void UpdateGameMode(base::GameMode mode) { _gameMode = mode; }

 private:
  INextLevelProvider& LevelProvider() override { return _levels; }
  base::GameMode EventGameMode() const override { return _gameMode; }
  ui::WindowsManager* WindowsManager() const override;
  float ActionSheetOffsetY(const EventLevelRequest& request) const override;
  void UpdateLimits(LevelConfig& config) const override;
  base::LevelDifficulty GetUnlockDifficulty();

  EventRandomLevelProvider _levels;
  TournamentsLevelDifficultyResolver _difficulties;
  int _timeLimit = -1;
  int _maxMistakes = -1;
  base::GameMode _gameMode = base::GameMode::Classic;
};

// What the seasonal events tell their resolver, and hear from it.
class ILiveOpsLevelHost {
 public:
  virtual ~ILiveOpsLevelHost() = default;
  virtual bool IsUniversalEvent() const = 0;  // its levels are killer levels
  virtual bool IsPostcardEvent() const = 0;
  virtual ui::WindowsManager* ClientWindowsManager() const = 0;  // where the sheet opens
  virtual void OnAppPopupStateChanged(bool isOpen) = 0;
  virtual void OnHideLiveOpsUi() = 0;  // right before the game's scene is loaded
};

// For seasonal events: puzzles in the order of their ids.
class LiveOpsLevelStartResolver final : public EventLevelStartResolverBase {
 public:
  LiveOpsLevelStartResolver(const EventLevelServices& services, ILiveOpsLevelHost& host);

 private:
  INextLevelProvider& LevelProvider() override { return _levels; }
  base::GameMode EventGameMode() const override;
  ui::WindowsManager* WindowsManager() const override { return _host.ClientWindowsManager(); }
  float ActionSheetOffsetY(const EventLevelRequest& request) const override;
  void AfterOpenActionSheet() override { _host.OnAppPopupStateChanged(true); }
  void OnCloseActionSheet() override { _host.OnAppPopupStateChanged(false); }
  void OnHideEventUi() override { _host.OnHideLiveOpsUi(); }

  ILiveOpsLevelHost& _host;
  SequentialLevelProvider _levels;
};

}  // namespace game
