// Where the player is in the list of levels, and the level in progress. The tutorial's grid comes first, as
// level 1; after its last line the list begins again.
#pragma once

#include "core/saves/data_provider.h"
#include "features/math/rules/mp_level_data.h"

namespace math {

class MathProgress {
 public:
  // One code a line.
  MathProgress(core::IDataProvider& store, std::string levelsInfo)
      : _store(store), _levelsInfo(std::move(levelsInfo)) {}

  // The started level, or else the next.
  MpLevelData GetLevel() const;
  static MpLevelData GetTutorialLevel();
  std::optional<MpLevelData> StartedLevel() const;  // none, too, when the stored one is damaged

  // These three are on the disk when they return.
  void OnLevelUpdated(const MpLevelData& level);
  void OnLevelFinish(const MpLevelData& level);
  void OnTutorialFinish();

  int LevelNum() const;          // levels won, the tutorial's too
  int SequenceProgress() const;  // the line of the next generated level
  bool TutorialComplete() const;
  int Time1S() const;  // seconds spent on the present level
  void SetTime1S(int seconds);

  // These throw std::runtime_error when the list is empty.
  int LevelsCount() const { return static_cast<int>(GetLevelsList().size()); }
  std::optional<std::string> GetLevelCode(int number) const;  // none below 0

 private:
  const std::vector<std::string>& GetLevelsList() const;

  core::IDataProvider& _store;
  std::string _levelsInfo;
  mutable std::vector<std::string> _levelsList;
};

}  // namespace math
