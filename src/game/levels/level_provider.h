// Which level comes next: the one question of every screen that starts a puzzle.
//
//   const auto level = providers.Default.TryGetLevelData(mode, LevelDifficulty::Hard, GameType::Default);
//
// None when there is no such level.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>

#include "game/levels/board_storage_provider.h"
#include "game/levels/save_managers.h"

namespace game {

class LevelDataUtils;

class ILevelProvider {
 public:
  virtual ~ILevelProvider() = default;
  virtual std::set<base::LevelDifficulty> GetAvailableDifficulties(base::GameMode mode) = 0;
  // A certain level.
  virtual std::optional<LevelConfig> TryGetLevelData(base::GameMode mode,
                                                     const LevelProperties& properties) = 0;
  // A new one, which `excluded` then remembers for this type of game.
  virtual std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                                     IExcludedLevelSaveManager& excluded,
                                                     base::GameType gameType) = 0;
  // The same, with what the provider itself remembers. When a difficulty is offered but all of its levels are
  // damaged, the nearest other one stands in for it.
  virtual std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                                     base::GameType gameType) = 0;
  virtual int GetFirstLevelId(base::GameMode mode, base::LevelDifficulty difficulty) = 0;  // -1: none

  // For those who count on the level: these throw std::invalid_argument where the others answer none.
  virtual LevelConfig GetLevelData(base::GameMode mode, const LevelProperties& properties);
  LevelConfig GetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                           IExcludedLevelSaveManager& excluded, base::GameType gameType);
  LevelConfig GetLevelData(base::GameMode mode, base::LevelDifficulty difficulty, base::GameType gameType);
};

// Deals the levels of a day or of an event.
class INextLevelProvider {
 public:
  virtual ~INextLevelProvider() = default;
  virtual void SetEventId(int eventId) = 0;
  // An easier one when the difficulty has none.
  virtual std::optional<LevelConfig> GetNextLevel(base::GameType gameType, base::GameMode mode,
                                                  base::LevelDifficulty difficulty) = 0;
  virtual std::optional<LevelConfig> GetLevelConfig(base::GameMode mode, base::LevelDifficulty difficulty,
                                                    int levelId) = 0;
};

// Random levels, none twice before all of their difficulty were dealt.
class Provider final : public ILevelProvider {
 public:
  Provider(BoardStorageProvider::Storages levels, IExcludedLevelSaveManager& excluded,
           LevelDataUtils& difficulties)
      : _levels(std::move(levels)), _excluded(excluded), _difficulties(difficulties) {}

  std::set<base::LevelDifficulty> GetAvailableDifficulties(base::GameMode mode) override;
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, const LevelProperties& properties) override;
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             IExcludedLevelSaveManager& excluded,
                                             base::GameType gameType) override;
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             base::GameType gameType) override;
  int GetFirstLevelId(base::GameMode mode, base::LevelDifficulty difficulty) override;

 private:
  ILevelStorage* Find(base::GameMode mode) const;

  BoardStorageProvider::Storages _levels;
  IExcludedLevelSaveManager& _excluded;
  LevelDataUtils& _difficulties;
};

// Of ordinary games, and of days.
struct LevelProviders {
  LevelProviders(BoardStorageProvider& levels, IExcludedLevelSaveManager& excluded,
                 LevelDataUtils& difficulties)
      : Default(levels.NormalGameStorage(), excluded, difficulties),
        DailyChallenge(levels.DcGameStorage(), excluded, difficulties) {}

  Provider Default;
  Provider DailyChallenge;
};

// Hands everything on to another provider, but for what a derived one changes.
class ForwardingLevelProvider : public ILevelProvider {
 public:
  explicit ForwardingLevelProvider(ILevelProvider& levels)
      : _levels([&levels]() -> ILevelProvider& { return levels; }) {}
  // To one that is made later: it is asked for with each call.
  explicit ForwardingLevelProvider(std::function<ILevelProvider&()> levels) : _levels(std::move(levels)) {}

  std::set<base::LevelDifficulty> GetAvailableDifficulties(base::GameMode mode) override {
    return Levels().GetAvailableDifficulties(mode);
  }
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode,
                                             const LevelProperties& properties) override {
    return Levels().TryGetLevelData(mode, properties);
  }
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             IExcludedLevelSaveManager& excluded,
                                             base::GameType gameType) override {
    return Levels().TryGetLevelData(mode, difficulty, excluded, gameType);
  }
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             base::GameType gameType) override {
    return Levels().TryGetLevelData(mode, difficulty, gameType);
  }
  int GetFirstLevelId(base::GameMode mode, base::LevelDifficulty difficulty) override {
    return Levels().GetFirstLevelId(mode, difficulty);
  }

 protected:
  ILevelProvider& Levels() const { return _levels(); }

 private:
  std::function<ILevelProvider&()> _levels;
};

}  // namespace game
