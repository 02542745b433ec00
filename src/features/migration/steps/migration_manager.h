// What both imports share: their stages and the reports of them, the progress window, and the order that
// makes them safe. Nothing of the player's changes before the commit; the import is marked as done when all
// has been handed over, and only then the old database is renamed.
#pragma once

#include <map>

#include "features/migration/saves/db_data_provider.h"
#include "features/migration/steps/migration_queue.h"
#include "platform/analytics/migrations_analytics.h"

namespace core {
class GameProfileManager;
class GlobalSettingsSerializationController;
class IDataProvider;
class UserProfileManager;
}  // namespace core
namespace base {
class ISettings;
}
namespace daily {
class DailyChallengeController;
}
namespace game {
class IUnlockDifficultyController;
class LevelDataUtilsSerializationController;
struct LevelProviders;
class PopupsSerializationController;
}  // namespace game
namespace platform {
class VardAppController;
}
namespace ui {
class DataTransferWindowController;
class GameThemeManager;
class WindowsManager;
}  // namespace ui

namespace migration {

using LevelsUsed = std::map<base::GameMode, std::map<base::LevelDifficulty, int>>;  // the next id of each

class MigrationManager {
 public:
  static constexpr std::string_view MainMigrationState = "MainMigrationState";
  // Beside it, when there was nothing to import: a later import may still find something.
  static constexpr std::string_view FoundNothingState = "MainMigrationFoundNothing";
  // Settings and calendar have been given what was imported, and are the player's from then on.
  static constexpr std::string_view HandedOverState = "MainMigrationHandedOver";
  static constexpr int CompletedLevelsThreshold = 1500;  // from so many wins on there is a progress window

  struct Services {
    base::Path OldFolder;
    engine::Engine& Engine;
    ui::WindowsManager& Windows;
    core::IDataProvider& Store;
    core::DbProvider& Database;
    core::GameProfileManager& GameProfile;
    core::UserProfileManager& UserProfile;
    base::ISettings& Settings;
    core::GlobalSettingsSerializationController& SettingsFile;
    ui::GameThemeManager& Themes;
    game::LevelProviders& Levels;
    game::LevelDataUtilsSerializationController& LevelsFile;
    game::PopupsSerializationController& Tutorials;
    game::IUnlockDifficultyController* Unlock;
    platform::VardAppController& App;
    Action StartAwardsAndCalendar;  // they read what was imported as they start
  };
  using Finished = std::function<void(const std::optional<std::string>& failure)>;

  explicit MigrationManager(Services services);
  virtual ~MigrationManager() = default;
  void Migrate(Finished onFinished);
  bool IsStarted() const { return _isStarted; }

 protected:
  enum class Thread { Main, Worker };
  static constexpr int NoStage = 0;
  static constexpr std::size_t GamesPerFrame = 30;  // of those in progress

  virtual void AddSteps() = 0;
  virtual void WhenNothingToImport() = 0;
  virtual void CloseOldDatabase() = 0;
  virtual float Progress() const = 0;
  virtual std::string IssueOf(const std::exception& failure) const = 0;
  virtual void ReportFailure() {}

  // Steps that follow each other with the same stage are reported as one. A failure ends the import, unless
  // the step is optional and no database failed.
  void Add(int stage, std::string name, Thread thread, Action work, bool isOptional = false);
  void AddFrameStepped(int stage, std::string name, MigrationQueue::Step step);
  // Starts awards and calendar, and gives them the medals and, by `handOver`, the days.
  void AddHandOverSteps(int stage, std::function<void(daily::DailyChallengeController&)> handOver);
  void AddClosingSteps(int stage);
  void StopSteps() { _queue.reset(); }  // waits for a worker: call it before what the steps use goes

  MigrationQueue& Queue() { return *_queue; }
  float QueueProgress() const { return _queue->Progress(); }
  base::Path OldDatabase() const;
  void ShowWindowFor(int completedGames);
  void AfterCommit(Action change) { _afterCommit.Add(std::move(change)); }
  void ApplyChanges();
  // In an earlier run, which failed at the medals or at the mark.
  bool HasHandedOver() const;
  void ReportSkipped(const std::string& what);                 // from any thread
  void TellLocks(base::LevelDifficulty difficulty, int wins);  // of all ordinary games
  void CompleteTutorial(base::GameMode mode, bool isShown);

  Services _services;
  DbDataProvider _dbDataProvider;
  std::vector<SeasonMedalNewDTO> _medals;
  platform::MigrationsAnalytics _analytics;
  MainThreadActions _mainThreadActions;  // run when their step has ended

 private:
  struct StepInfo {
    int stage;
    bool isOptional;
  };
  void AddLaterImport();
  bool HasPlayed() const;
  int StageAt(int index) const;
  void OnStepFail(int index, const std::exception& failure);
  void GrantMedals() const;
  void MarkAsDone() const;
  void BackupDb() const;
  void Finish(const std::optional<std::string>& failure);
  engine::Routine ShowProgress();

  Finished _onFinished;
  std::vector<StepInfo> _steps;
  MainThreadActions _afterCommit;
  ui::DataTransferWindowController* _window = nullptr;
  bool _isStarted = false;
  std::optional<MigrationQueue> _queue;
  core::Tasks _tasks;
};

}  // namespace migration
