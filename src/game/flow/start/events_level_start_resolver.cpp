#include "game/flow/start/events_level_start_resolver.h"

#include "base/terms/constants.h"
#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/levels/difficulty/limit_to_unlocked.h"
#include "ui/windows/windows_manager.h"

namespace game {

using base::LevelDifficulty;

EventsLevelStartResolver::EventsLevelStartResolver(const EventLevelServices& services)
    : EventLevelStartResolverBase(
          services,
          {.EventWindowId = base::WindowsId::EventsCoreScreen,
           .FromWindowId = base::WindowsId::EventsCoreScreen,
           .OpenPreviousScreen = true},
          std::make_unique<EventRandomLevelProvider>(services.Levels, services.EventExclusionsFile)),
      _difficulties(services.UserLevel, services.UserLevel.DifficultyResolvers.GetResolver()) {}

bool EventsLevelStartResolver::RequestLevelStart(const EventLevelRequest& request) {
  const bool usesOrdinaryLevel = request.UseAnyLevel || request.EventType == EventsLevelInfo::TeamRace;
  return usesOrdinaryLevel ? ContinueOrStartOrdinaryLevel()
                           : EventLevelStartResolverBase::RequestLevelStart(request);
}

bool EventsLevelStartResolver::ContinueOrStartOrdinaryLevel() {
  const bool isSavedLevelContinued =
      _services.LevelController.TryContinueLevel(std::string(base::WindowsId::EventsCoreScreen));
  if (isSavedLevelContinued) return true;
  const auto level = _services.Levels.TryGetLevelData(base::GameModeHelper::CurrentGameMode,
                                                      GetUnlockDifficulty(), base::GameType::Default);
  if (level) StartNewLevel(*level, std::make_shared<DefaultLevelMetaInfo>());
  return level.has_value();
}

LevelDifficulty EventsLevelStartResolver::GetUnlockDifficulty() {
  return LimitToUnlocked(_difficulties.GetNextDifficulty());
}

void EventsLevelStartResolver::SetTimeLimits(int timeLimit, int mistakes) {
  _timeLimit = timeLimit;
  _maxMistakes = mistakes;
}

void EventsLevelStartResolver::UpdateLimits(LevelConfig& config) const {
  if (_timeLimit != -1) config.SetTimeLimit(_timeLimit, _timeLimit);
  if (_maxMistakes != -1) config.MaxMistakesCount = _maxMistakes;
}

ui::WindowsManager* EventsLevelStartResolver::WindowsManager() const {
  return core::ProjectContext::GetInstance<ui::WindowsManager>();
}

float EventsLevelStartResolver::ActionSheetOffsetY(const EventLevelRequest& request) const {
  return request.EventType == EventsLevelInfo::CrocoQuest ? base::Ui::ActionSheetOffsetYPostcard
                                                          : base::Ui::ActionSheetOffsetYEvents;
}

}  // namespace game
