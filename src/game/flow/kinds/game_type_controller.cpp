/*
 * Keeps the strategy that matches the current level and swaps it when a level of another type
 * arrives. New strategies come from factories registered by type, and the replaced one is kept for
 * unloading the main screen. Saving is grouped here too, in batches or a database transaction.
 */
#include "game/flow/kinds/game_type_controller.h"

#include <stdexcept>

#include "base/player_file.h"
#include "base/terms/window_ids.h"
#include "core/saves/data_provider.h"
#include "core/saves/db_provider.h"
#include "core/services/project_context.h"

namespace game {

using base::GameType;
using base::WindowsId;

// Both pointers start on the same object, so OnUnloadMainScreen() has a target before any change
// of type. This relies on `_strategy` being declared before `_previousStrategy`.
GameTypeController::GameTypeController(StrategyFactory createDefaultStrategy)
    : _strategyFactories{{GameType::Default, createDefaultStrategy}},
      _strategy(createDefaultStrategy()),
      _previousStrategy(_strategy) {}

// A second registration for a type replaces the first. The subscription captures `this`, so it
// must not outlive the controller. Ending it removes the factory but not a strategy already in
// use.
base::Subscription GameTypeController::AddGameType(GameType type, StrategyFactory createStrategy) {
  _strategyFactories[type] = std::move(createStrategy);
  return base::Subscription([this, type] { _strategyFactories.erase(type); });
}

void GameTypeController::UpdateData(const LevelConfig& config, std::shared_ptr<LevelData> data,
                                    std::shared_ptr<ILevelMetaInfo> metaInfo) {
  // Comes first because it can throw, and the previous level's data must then stay as it was.
  TryUpdateGameType(GameTypeOf(metaInfo.get()));
  _levelConfig = config;
  _levelData = std::move(data);
  _levelMetaInfo = std::move(metaInfo);
}

// Consecutive levels of the same type share one strategy object.
void GameTypeController::TryUpdateGameType(GameType type) {
  if (type == _gameType) return;
  const auto factory = _strategyFactories.find(type);
  if (factory == _strategyFactories.end())
    throw std::out_of_range("no strategy is registered for this type of game: " +
                            std::string(base::NameOf(type)));
  // Created before any member changes, so a factory that throws leaves the old strategy and type
  // in place.
  std::shared_ptr<IGameStrategy> nextStrategy = factory->second();
  _previousStrategy = _strategy;
  _strategy = std::move(nextStrategy);
  _gameType = type;
}

void GameTypeController::BatchWrites(const std::function<void()>& changePlayerData) {
  base::PlayerFile::BatchWrites([&] {
    changePlayerData();
    // Runs inside the batch, after the changes, so that the forced save includes them.
    if (auto* store = core::ProjectContext::GetInstance<core::IDataProvider>()) store->ForceSave();
  });
}

void GameTypeController::Flush() {
  if (auto* database = core::ProjectContext::GetInstance<core::DbProvider>()) database->Sync();
}

void GameTypeController::InOneTransaction(const std::function<void()>& saveChanges) {
  // Tells whether the database really ran the callback, so that the changes aren't saved a second
  // time below.
  bool hasTransactionStarted = false;
  const auto saveInTransaction = [&](core::DbCommand&) {
    hasTransactionStarted = true;
    saveChanges();
  };
  auto* database = core::ProjectContext::GetInstance<core::DbProvider>();
  if (database) database->DoTransactionCommand(saveInTransaction, "GameTypeController");
  // Save the changes even if there is no database, because some game types save their levels in files.
  if (!hasTransactionStarted) saveChanges();
}

void GameTypeController::LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                                        const std::shared_ptr<ILevelMetaInfo>& metaInfo) {
  // The math puzzle has no strategy of its own, so `_strategy` belongs to another type of level. Always open
  // the menu after a math puzzle.
  const bool comesFromMathPuzzle =
      openFromWindowId == WindowsId::MathPuzzleWindow || openFromWindowId == WindowsId::MathPuzzleWinScreen;
  if (comesFromMathPuzzle)
    _strategy->LoadDefaultMainScreen(windows, openFromWindowId);
  else if (openFromWindowId == WindowsId::ForceQuit)
    _strategy->LoadMainScreenOnForceQuit(windows, metaInfo.get());
  else
    _strategy->LoadMainScreen(windows, openFromWindowId, metaInfo.get());
  _strategy->OnLoadMainScreen(windows);
  // Must follow the loading above, which may set the flag that this call reads and resets.
  _strategy->SetStatusBar();
}

}  // namespace game
