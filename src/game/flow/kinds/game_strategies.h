// The five kinds of games that the board game has. With a level that is not of their own kind, the four of
// features save and tell nothing.
#pragma once

#include "game/flow/kinds/base_game_strategy.h"

namespace game {

// Ordinary levels, also those of team races and tournaments.
class DefaultGameStrategy final : public BaseGameStrategy {
 public:
  // Returns to the team race's screen after a race level left from the game window, and otherwise
  // leaves the choice to the base class.
  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const ILevelMetaInfo* info) override;
  void WinScreenNextLevel(const WinScreenData& data) override;
  // Empty for `info` of another kind, which also makes ChangedSaveOnNewGame() do nothing.
  std::optional<LevelProgress> LoadLevelProgress(const LevelConfig& config,
                                                 const ILevelMetaInfo* info) override;
  void ChangedSaveOnNewGame(const LevelConfig& config, const ILevelMetaInfo* info) override;
};

// Two kinds land on a screen of their own, whose status bar differs. After a forced return to the menu the
// menu's is right, once.
class OwnScreenStrategy : public BaseGameStrategy {
 public:
  // Chooses between the menu's bar and SetOwnStatusBar(). Derived kinds override the latter, so
  // that the one-time exception for the menu keeps working.
  void SetStatusBar() override;

 protected:
  // Called by SetStatusBar() unless a forced return to the menu has just been prepared.
  virtual void SetOwnStatusBar() = 0;
  // Meant for overrides of LoadMainScreenOnForceQuit() that end in the menu. It only marks the
  // next SetStatusBar() call and opens the menu, so that call must follow on the same object.
  void LoadMenuAfterForceQuit(ui::WindowsManager& windows);

 private:
  // True from LoadMenuAfterForceQuit() until the next SetStatusBar(), which resets it.
  bool _isMenuNext = false;
};

// Everything saved or reported is keyed by the date in DcLevelInfo. The level's config plays no
// part in finding a save. Whether the game was started from the calendar decides if the player
// returns there.
class DailyChallengeGameStrategy final : public OwnScreenStrategy {
 public:
  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const ILevelMetaInfo* info) override;
  void LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const ILevelMetaInfo* info) override;
  void SetupInGameBar(InGameBarModel& bar, const ILevelMetaInfo* info) override;
  void OnLevelStarted(const LevelConfig& config, const ILevelMetaInfo* info) override;
  void OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) override;
  // Passes on the progress reached at the loss. The saved game is not cleared here, so the caller
  // has to do that through ClearProgress().
  void OnLevelFailed(const LevelData* data, const ILevelMetaInfo* info, float progress) override;
  void OnLevelCompleted(const LevelConfig& config, const LevelData* data,
                        const ILevelMetaInfo* info) override;
  void SaveProgress(const ILevelMetaInfo* info, const IBoardModel& model) override;
  std::optional<LevelProgress> LoadLevelProgress(const LevelConfig& config,
                                                 const ILevelMetaInfo* info) override;
  void ClearProgress(const LevelConfig& config, const ILevelMetaInfo* info) override;
  // Records the unfinished game as abandoned if it still has its level, then deletes it.
  void ChangedSaveOnNewGame(const LevelConfig& config, const ILevelMetaInfo* info) override;
  void AddCompletedLevel(const IBoardModel& model, const ILevelMetaInfo* info) override;
  void UpdateTotalFinishedLevels() override;

 protected:
  void SetOwnStatusBar() override;
};

// A lost level of the croco quest that no second chance has taken back: the player is in the menu, so it counts.
void TellCachedFail();

// Derives directly from BaseGameStrategy, because with an empty SetStatusBar() it has no use for
// the menu flag of OwnScreenStrategy.
class EventsGameStrategy final : public BaseGameStrategy {
 public:
  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const ILevelMetaInfo* info) override;
  void LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const ILevelMetaInfo* info) override;
  void SetStatusBar() override {}  // each event's screen has its own
  void OnLevelStarted(const LevelConfig& config, const ILevelMetaInfo* info) override;
  void OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) override;
  void OnLevelFailed(const LevelData* data, const ILevelMetaInfo* info, float progress) override;
  // The only strategy in this header that replaces the inherited reaction to a second chance.
  void OnSecondChance(const ILevelMetaInfo* info) override;
  void OnLevelCompleted(const LevelConfig& config, const LevelData* data,
                        const ILevelMetaInfo* info) override;
  void SaveProgress(const ILevelMetaInfo* info, const IBoardModel& model) override;
  std::optional<LevelProgress> LoadLevelProgress(const LevelConfig& config,
                                                 const ILevelMetaInfo* info) override;
  void ClearProgress(const LevelConfig& config, const ILevelMetaInfo* info) override;
  // Empty on purpose along with the next method: a won event level is neither added to the
  // completed levels nor counted in the total through this strategy.
  void AddCompletedLevel(const IBoardModel&, const ILevelMetaInfo*) override {}
  void UpdateTotalFinishedLevels() override {}
};

// Uses the status bar logic of OwnScreenStrategy and supplies its own bar. It doesn't override
// ChangedSaveOnNewGame(), so a new level gets the inherited handling of the old save.
class LiveOpsGameStrategy final : public OwnScreenStrategy {
 public:
  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const ILevelMetaInfo* info) override;
  void LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const ILevelMetaInfo* info) override;
  void WinScreenNextLevel(const WinScreenData& data) override;
  // Of the strategies here, only this one handles the back button itself.
  void OnBackButtonClick(const std::string& openFromWindowId) override;
  void OnLevelStarted(const LevelConfig& config, const ILevelMetaInfo* info) override;
  void OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) override;
  void OnLevelFailed(const LevelData* data, const ILevelMetaInfo* info, float progress) override;
  void OnLevelCompleted(const LevelConfig& config, const LevelData* data,
                        const ILevelMetaInfo* info) override;
  void SaveProgress(const ILevelMetaInfo* info, const IBoardModel& model) override;
  std::optional<LevelProgress> LoadLevelProgress(const LevelConfig& config,
                                                 const ILevelMetaInfo* info) override;
  void ClearProgress(const LevelConfig& config, const ILevelMetaInfo* info) override;
  // As with events, wins add nothing to the completed levels or to the total.
  void AddCompletedLevel(const IBoardModel&, const ILevelMetaInfo*) override {}
  void UpdateTotalFinishedLevels() override {}

 protected:
  void SetOwnStatusBar() override;

 private:
  void LoadLiveOpsScreen(ui::WindowsManager& windows, const std::string& openFromWindowId);
};

// A lost puzzle of the day can't be continued.
class SudokuOfTheDayStrategy final : public BaseGameStrategy {
 public:
  // Deletes the saved game, so after a loss LoadLevelProgress() has nothing to resume.
  void OnLevelFailed(const LevelData* data, const ILevelMetaInfo* info, float progress) override;
  void SaveProgress(const ILevelMetaInfo* info, const IBoardModel& model) override;
  std::optional<LevelProgress> LoadLevelProgress(const LevelConfig& config,
                                                 const ILevelMetaInfo* info) override;
  void ClearProgress(const LevelConfig& config, const ILevelMetaInfo* info) override;
  void ChangedSaveOnNewGame(const LevelConfig& config, const ILevelMetaInfo* info) override;
  // Keeps the puzzle out of the completed levels. UpdateTotalFinishedLevels() isn't overridden, so
  // the inherited counting still applies to it.
  void AddCompletedLevel(const IBoardModel&, const ILevelMetaInfo*) override {}
};

}  // namespace game
