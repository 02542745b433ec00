#include "game/flow/kinds/game_type_controller.h"

#include "base/terms/window_ids.h"
#include "core/saves/db_provider.h"
#include "core/services/project_context.h"

namespace game {

using base::GameType;
using base::WindowsId;

GameTypeController::GameTypeController(MakeStrategy make)
    : _make(std::move(make)), _strategy(_make(GameType::Default)), _previous(_strategy) {}

void GameTypeController::RequestGameStart(const LevelConfig& config, std::shared_ptr<LevelData> data,
                                          std::shared_ptr<ILevelMetaInfo> metaInfo) {
  UpdateData(config, std::move(data), std::move(metaInfo));
}

void GameTypeController::UpdateData(const LevelConfig& config, std::shared_ptr<LevelData> data,
                                    std::shared_ptr<ILevelMetaInfo> metaInfo) {
  TryUpdateGameType(GameTypeOf(metaInfo.get()));
  _levelConfig = config;
  _levelData = std::move(data);
  _levelMetaInfo = std::move(metaInfo);
}

// One strategy serves all levels of its kind that follow each other.
void GameTypeController::TryUpdateGameType(GameType type) {
  if (type == _gameType) return;
  std::shared_ptr<IGameStrategy> next = _make(type);
  _previous = std::exchange(_strategy, std::move(next));
  _gameType = type;
}

void GameTypeController::InOneTransaction(const std::function<void()>& write) {
  auto* database = core::ProjectContext::GetInstance<core::DbProvider>();
  bool hasRun = false;
  if (database)
    database->DoTransactionCommand(
        [&](core::DbCommand&) {
          hasRun = true;
          write();
        },
        "GameTypeController");
  if (!hasRun) write();  // some kinds of games are kept in files
}

void GameTypeController::LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                                        const std::shared_ptr<ILevelMetaInfo>& metaInfo) {
  // The math puzzle has no kind of game here: its player always comes back to the menu.
  if (openFromWindowId == WindowsId::MathPuzzleWindow || openFromWindowId == WindowsId::MathPuzzleWinScreen)
    _strategy->LoadDefaultMainScreen(windows, openFromWindowId);
  else if (openFromWindowId == WindowsId::ForceQuit)
    _strategy->LoadMainScreenOnForceQuit(windows, metaInfo.get());
  else
    _strategy->LoadMainScreen(windows, openFromWindowId, metaInfo.get());
  _strategy->OnLoadMainScreen(windows);
  _strategy->SetStatusBar();
}

}  // namespace game
