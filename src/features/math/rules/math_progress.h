// Stores the player's progress in the math puzzle. After the last level, the first one follows again.
#pragma once

#include "core/saves/data_provider.h"
#include "features/math/rules/mp_level_data.h"

namespace math {

class MathProgress {
 public:
  // `levelsInfo` contains one level code per line.
  MathProgress(core::IDataProvider& store, std::string levelsInfo)
      : _store(store), _levelsInfo(std::move(levelsInfo)) {}

  // Returns the level that the player has started, otherwise the next one.
  MpLevelData GetLevel() const;
  static MpLevelData GetTutorialLevel();
  // Returns std::nullopt if no level was started or the stored level is invalid.
  std::optional<MpLevelData> StartedLevel() const;

  // These functions write their changes to disk before they return.
  void OnLevelUpdated(const MpLevelData& level);
  void OnLevelFinish(const MpLevelData& level);
  void OnTutorialFinish();

  int LevelNum() const;          // number of won levels, including the tutorial
  int SequenceProgress() const;  // 0-based number of the next level in the list
  bool TutorialComplete() const;
  int Time1S() const;  // seconds spent on the current level
  void SetTime1S(int seconds);

  // LevelsCount() and GetLevelCode() throw std::runtime_error if the list is empty.
  int LevelsCount() const { return static_cast<int>(GetLevelsList().size()); }
  std::optional<std::string> GetLevelCode(int number) const;  // std::nullopt if `number` is negative

 private:
  const std::vector<std::string>& GetLevelsList() const;

  core::IDataProvider& _store;
  std::string _levelsInfo;
  mutable std::vector<std::string> _levelsList;
};

}  // namespace math
