#include "game/levels/level_settings.h"

#include <algorithm>

#include "base/terms/game_modes.h"
#include "base/text.h"
#include "core/json/json.h"

using base::GameMode;
using base::LevelDifficulty;
using Points = game::ScoreHandlersSettings::ModeSettings;

namespace {
// The points for one or more modes, in one version of the score settings.
struct ScoreTable {
  std::vector<GameMode> Modes;
  int Version = 0;
  std::map<LevelDifficulty, ::Points> Points;
};

struct WrittenSettings : game::LevelSettings {
  std::map<LevelDifficulty, game::ProbabilityAlgorithmData::Row> Weights;
  std::vector<ScoreTable> Scores;
};
}  // namespace

namespace core {

template <>
struct JsonRecord<Points> {
  static constexpr std::tuple Fields{JsonField{"MaxBasePoints", &Points::MaxBasePoints},
                                     JsonField{"MinBasePoints", &Points::MinBasePoints},
                                     JsonField{"BPDecreasementPeriod", &Points::BPDecreasementPeriod},
                                     JsonField{"BPDecreasementValue", &Points::BPDecreasementValue}};
};

template <>
struct JsonRecord<ScoreTable> {
  static constexpr std::tuple Fields{JsonField{"Modes", &ScoreTable::Modes},
                                     JsonField{"Version", &ScoreTable::Version},
                                     JsonField{"Points", &ScoreTable::Points}};
};

template <>
struct JsonRecord<WrittenSettings> {
  using Data = WrittenSettings;
  static constexpr std::tuple Fields{JsonField{"ClassicDefaultDifficulty", &Data::ClassicDefaultDifficulty},
                                     JsonField{"KillerDefaultDifficulty", &Data::KillerDefaultDifficulty},
                                     JsonField{"SupportedDifficulties", &Data::SupportedDifficulties},
                                     JsonField{"UnlockDifficultyData", &Data::UnlockDifficultyData},
                                     JsonField{"ProbabilityAlgorithm", &Data::Weights},
                                     JsonField{"Scores", &Data::Scores}};
};

}  // namespace core

namespace game {

namespace {
using Fault = std::optional<std::string>;

bool IsSupported(const LevelSettings& settings, LevelDifficulty difficulty) {
  return std::ranges::count(settings.SupportedDifficulties, difficulty) > 0;
}

Fault TakeScores(const std::vector<ScoreTable>& tables, ScoreHandlersSettings& scores) {
  for (const ScoreTable& table : tables)
    for (const auto& [difficulty, points] : table.Points) {
      if (points.BPDecreasementPeriod <= 0 || points.MinBasePoints > points.MaxBasePoints)
        return base::Format("invalid points for {0}", base::NameOf(difficulty));
      for (const GameMode mode : table.Modes) scores.Set(mode, difficulty, table.Version, points);
    }
  return {};
}

Fault FindError(const LevelSettings& settings, LevelDifficulty difficulty) {
  const std::string_view name = base::NameOf(difficulty);
  for (const GameMode mode : base::AllGameModes)
    if (mode != GameMode::MathPuzzle && !settings.ScoreHandlersSettings.Get(mode, difficulty, 0))
      return base::Format("no points for {0} {1}", base::NameOf(mode), name);
  const auto weights = settings.ProbabilityAlgorithm.Get(difficulty);
  if (weights.empty()) return base::Format("no probability weights for {0}", name);
  for (const auto& [drawn, weight] : weights)
    if (weight < 0 || !IsSupported(settings, drawn))
      return base::Format("{0} has an invalid probability weight for {1}, or is not supported",
                          base::NameOf(drawn), name);
  return {};
}

Fault FindError(const LevelSettings& settings) {
  if (!IsSupported(settings, settings.ClassicDefaultDifficulty) ||
      !IsSupported(settings, settings.KillerDefaultDifficulty))
    return "a default difficulty is not supported";
  for (const LevelDifficulty difficulty : settings.SupportedDifficulties)
    if (auto fault = FindError(settings, difficulty)) return fault;
  return {};
}
}  // namespace

std::optional<LevelSettings> ParseLevelSettings(std::string_view json, std::string& fault) {
  const auto written = core::FromJson<WrittenSettings>(json, &fault);
  if (!written) return {};
  LevelSettings settings = *written;
  settings.ProbabilityAlgorithm.Rows = written->Weights;
  Fault found = TakeScores(written->Scores, settings.ScoreHandlersSettings);
  if (!found) found = FindError(settings);
  if (!found) return settings;
  fault = *found;
  return {};
}

}  // namespace game
