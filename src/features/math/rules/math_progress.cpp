#include "features/math/rules/math_progress.h"

#include <stdexcept>

#include "base/text.h"
#include "features/math/rules/tutorial_level.h"

template <>
struct core::JsonRecord<math::MpLevelData> {
  using Level = math::MpLevelData;
  static constexpr std::tuple Fields{JsonField{"Num", &Level::Num}, JsonField{"Code", &Level::Code},
                                     JsonField{"CustomLevelCode", &Level::CustomLevelCode},
                                     JsonField{"Flags", &Level::Flags},
                                     JsonField{"SavedData", &Level::SavedData}};
};

namespace math {

namespace {
constexpr std::string_view KeyTutorialComplete = "mptutorialcomplete";
constexpr std::string_view KeyCurrentLevel = "mplvl";
constexpr std::string_view KeySeqLevel = "mpseqlvl";
constexpr std::string_view KeyStartedLevel = "mplvlsave";
constexpr std::string_view KeyTime1S = "mptime1s";
}  // namespace

MpLevelData MathProgress::GetLevel() const {
  if (auto started = StartedLevel()) return *std::move(started);
  if (LevelNum() == 0) return GetTutorialLevel();
  return {.Num = SequenceProgress(), .Code = *GetLevelCode(SequenceProgress())};
}

MpLevelData MathProgress::GetTutorialLevel() {
  return {.Num = -1,
          .CustomLevelCode = std::string(tutorial_level::Grid),
          .Flags = MpFlags::Tutorial,
          .SavedData = std::vector<std::int16_t>{0}};
}

std::optional<MpLevelData> MathProgress::StartedLevel() const {
  auto level = core::FromJson<MpLevelData>(_store.GetValue<std::string>(KeyStartedLevel));
  return level && level->CanBePlayed() ? level : std::nullopt;
}

void MathProgress::OnLevelUpdated(const MpLevelData& level) {
  if (LevelNum() != 0 && level.Num != SequenceProgress()) return;
  _store.SetValue(KeyStartedLevel, level);
  _store.ForceSave();
}

void MathProgress::OnLevelFinish(const MpLevelData& level) {
  if (level.IsTutorial()) _store.SetValue(KeyTutorialComplete, true);
  const bool isNextInList = level.Num == SequenceProgress();
  if (isNextInList) _store.SetValue(KeySeqLevel, level.Num + 1);
  const auto startedLevel = StartedLevel();
  const bool isStartedLevel = startedLevel && startedLevel->Num == level.Num;
  if (isStartedLevel) {
    const int wonLevelsCount = LevelNum() + 1;
    _store.SetValue(KeyCurrentLevel, wonLevelsCount);
    _store.SetValue(KeyStartedLevel, "");
  }
  _store.ForceSave();
}

void MathProgress::OnTutorialFinish() {
  _store.SetValue(KeyTutorialComplete, true);
  _store.ForceSave();
}

int MathProgress::LevelNum() const {
  return _store.GetCount(KeyCurrentLevel);
}

int MathProgress::SequenceProgress() const {
  return _store.GetCount(KeySeqLevel);
}

bool MathProgress::TutorialComplete() const {
  return _store.GetValue(KeyTutorialComplete, false);
}

int MathProgress::Time1S() const {
  return _store.GetValue(KeyTime1S, 0);
}

void MathProgress::SetTime1S(int seconds) {
  _store.SetValue(KeyTime1S, seconds);
}

std::optional<std::string> MathProgress::GetLevelCode(int number) const {
  if (number < 0) return std::nullopt;
  return std::string(base::Trim(GetLevelsList()[number % LevelsCount()]));
}

const std::vector<std::string>& MathProgress::GetLevelsList() const {
  if (!_levelsList.empty()) return _levelsList;
  _levelsList = base::Split(base::Replace(_levelsInfo, "\r", "\n"), '\n');
  std::erase(_levelsList, "");
  if (_levelsList.empty()) throw std::runtime_error("Levels data unavailable.");
  return _levelsList;
}

}  // namespace math
