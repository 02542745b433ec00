// Selects the levels of daily challenges and events. Daily challenges and seasonal events use the levels in
// the order of their ids. Live events use random levels.
#pragma once

#include <map>

#include "core/saves/data_provider.h"
#include "game/levels/selection/events_exclude_levels_storage.h"
#include "game/levels/selection/level_provider.h"

namespace game {

class INextLevelProvider {
 public:
  explicit INextLevelProvider(ILevelProvider& levels) : _levels(levels) {}
  virtual ~INextLevelProvider() = default;

  virtual void SetEventId(int /*eventId*/) {}  // ignored if all events share the same order of levels
  // Returns an easier level if there is none of this difficulty.
  virtual std::optional<LevelConfig> GetNextLevel(base::GameType gameType, base::GameMode mode,
                                                  base::LevelDifficulty difficulty) = 0;
  std::optional<LevelConfig> GetLevelConfig(base::GameMode mode, base::LevelDifficulty difficulty,
                                            int levelId) const;

 protected:
  ILevelProvider& _levels;
};

class SequentialLevelProvider final : public INextLevelProvider {
 public:
  // The ids of the next levels, one for each mode and difficulty, are stored under `saveKey`.
  SequentialLevelProvider(core::IDataProvider& store, ILevelProvider& levels, std::string_view saveKey)
      : INextLevelProvider(levels), _store(store), _saveKey(saveKey) {}

  std::optional<LevelConfig> GetNextLevel(base::GameType gameType, base::GameMode mode,
                                          base::LevelDifficulty difficulty) override;

 private:
  std::optional<LevelConfig> SelectNextLevel(base::GameMode mode, base::LevelDifficulty difficulty);
  int& NextId(base::GameMode mode, base::LevelDifficulty difficulty, int firstId);

  using NextIds = std::map<base::GameMode, std::map<base::LevelDifficulty, int>>;
  core::IDataProvider& _store;
  std::string _saveKey;
  std::optional<NextIds> _nextIds;  // loaded when first needed
};

class EventRandomLevelProvider final : public INextLevelProvider {
 public:
  // `file` is the path of "ex.dat", which stores the levels that each event has already used.
  EventRandomLevelProvider(ILevelProvider& levels, base::Path file)
      : INextLevelProvider(levels), _excludedLevels(std::move(file)) {}

  void SetEventId(int eventId) override { _excludedLevels.SetEventId(eventId); }
  std::optional<LevelConfig> GetNextLevel(base::GameType gameType, base::GameMode mode,
                                          base::LevelDifficulty difficulty) override;

 private:
  EventsExcludeLevelsStorage _excludedLevels;
};

}  // namespace game
