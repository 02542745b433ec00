#include "game/flow/start/event_level_start_resolver_base.h"

#include "game/flow/kinds/level_meta_infos.h"
#include "ui/windows/windows_manager.h"

namespace game {

using base::GameType;
using base::LevelDifficulty;

bool EventLevelStartResolverBase::RequestLevelStart(const EventLevelRequest& request) {
  _levels->SetEventId(request.EventId);
  if (const auto savedLevel = IsProgressExists(request.EventId, request.LevelId))
    return OpenActionSheet(request, *savedLevel);

  std::optional<LevelConfig> level = ChooseLevel(request);
  if (!level) return false;
  StartNewLevel(*std::move(level), request.LevelInfo);
  return true;
}

// Returns the same puzzle each time the player starts this level of the event, unless they have started a new
// level of another event in between.
std::optional<LevelConfig> EventLevelStartResolverBase::ChooseLevel(const EventLevelRequest& request) {
  auto earlierLevel = _services.Locker.TryGetLockedLevel(request.EventId, request.LevelNum);
  if (earlierLevel) return earlierLevel;
  auto newLevel = _levels->GetNextLevel(request.LevelInfo->GameType(), EventGameMode(), request.Difficulty);
  if (newLevel) _services.Locker.LockLevel(request.EventId, request.LevelNum, *newLevel);
  return newLevel;
}

bool EventLevelStartResolverBase::RequestLevelStartDebug(int eventId, int levelId, LevelDifficulty difficulty,
                                                         std::shared_ptr<ILevelMetaInfo> levelInfo) {
  _services.Saves.ClearLiveOpsProgress(eventId, std::to_string(levelId));
  const auto level = _levels->GetLevelConfig(EventGameMode(), difficulty, levelId);
  if (level) StartNewLevel(*level, std::move(levelInfo));
  return level.has_value();
}

std::optional<LevelProgress> EventLevelStartResolverBase::IsProgressExists(int eventId,
                                                                           const std::string& levelId) const {
  return _services.Saves.LoadLiveOpsLevelProgress(eventId, levelId);
}

// Opens a sheet on which the player can continue the saved game or restart the puzzle.
bool EventLevelStartResolverBase::OpenActionSheet(const EventLevelRequest& request,
                                                  const LevelProgress& savedLevel) {
  constexpr bool IsPopup = true;
  ui::ClientActionSheetSettings actionSheet = CreateActionSheet(request, savedLevel);
  ui::WindowsManager* windows = WindowsManager();
  const bool isOpen =
      windows && windows->Open<ui::ClientActionSheetController>(std::move(actionSheet), IsPopup);
  if (isOpen) AfterOpenActionSheet();
  return isOpen;
}

ui::ClientActionSheetSettings EventLevelStartResolverBase::CreateActionSheet(
    const EventLevelRequest& request, const LevelProgress& savedLevel) {
  const auto restartLevel = [this, level = *savedLevel.Level, info = request.LevelInfo] {
    StoreLoss(level);
    StartNewLevel(level, info);
  };
  const auto continueLevel = [this, savedLevel, info = request.LevelInfo] {
    StartGame(*savedLevel.Level, savedLevel.Data, info);
  };
  const bool isCroco = request.EventType == EventsLevelInfo::CrocoQuest;
  return {.NewGameAction = _scope.WhileAlive(restartLevel),
          .ContinueAction = _scope.WhileAlive(continueLevel),
          .ClosedAction = _scope.WhileAlive([this] { OnCloseActionSheet(); }),
          .OpenPreviousScreen = _screen.OpenPreviousScreen,
          .TargetRect = request.PlayButton,
          .OffsetY = ActionSheetOffsetY(request),
          .ColorData = request.ColorData,
          .StatusBarStyle = isCroco ? platform::StatusBarStyle::Default : platform::StatusBarStyle::Light};
}

void EventLevelStartResolverBase::StoreLoss(const LevelConfig& level) {
  _services.LastResult.Store(LastGameResult{
      .GameType = GameType::LiveOps, .GameMode = level.Mode, .Difficulty = level.Difficulty, .IsWin = false});
}

void EventLevelStartResolverBase::StartNewLevel(LevelConfig config,
                                                std::shared_ptr<ILevelMetaInfo> levelInfo) {
  const std::shared_ptr<LevelData> noSavedData;
  StartGame(std::move(config), noSavedData, std::move(levelInfo));
}

void EventLevelStartResolverBase::StartGame(LevelConfig config, std::shared_ptr<LevelData> savedData,
                                            std::shared_ptr<ILevelMetaInfo> levelInfo) {
  const bool isNewLevel = savedData == nullptr;
  if (isNewLevel) UpdateLimits(config);
  levelInfo->Limited = config.TimeLimit > 0;
  const CrossSceneData level{.Config = std::move(config),
                             .Data = std::move(savedData),
                             .LevelMetaInfo = std::move(levelInfo),
                             .From = std::string(_screen.FromWindowId),
                             .StartingGameWindowId = std::string(_screen.EventWindowId)};
  const auto getLevel = [level] { return level; };
  const auto hideEvent = _scope.WhileAlive([this] { OnHideEventUi(); });
  _services.LevelController.StartLevelWithAds(platform::AdsPlacements::GameStartInterstitial, getLevel,
                                              hideEvent);
}

}  // namespace game
