#include "game/levels/packs/level_settings.h"

#include <algorithm>

#include "base/terms/game_modes.h"
#include "base/text.h"
#include "core/json/json.h"

using base::GameMode;
using base::LevelDifficulty;
using Points = game::ScoreHandlersSettings::ModeSettings;

namespace {
// The points that players get in each of the `Modes`. If there are several versions, the remote configuration
// selects one.
struct ScoreTable {
  std::vector<GameMode> Modes;
  int Version = 0;
  std::map<LevelDifficulty, ::Points> Points;
};

struct LevelSettingsJson : game::LevelSettings {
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
struct JsonRecord<LevelSettingsJson> {
  using Data = LevelSettingsJson;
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
using ErrorText = std::optional<std::string>;

bool IsSupported(const LevelSettings& settings, LevelDifficulty difficulty) {
  return std::ranges::count(settings.SupportedDifficulties, difficulty) > 0;
}

ErrorText AddScoreSettings(const std::vector<ScoreTable>& tables, ScoreHandlersSettings& scores) {
  for (const ScoreTable& table : tables)
    for (const auto& [difficulty, points] : table.Points) {
      const bool areValid = points.BPDecreasementPeriod > 0 && points.MinBasePoints <= points.MaxBasePoints;
      if (!areValid) return base::Format("invalid points for {0}", base::NameOf(difficulty));
      for (const GameMode mode : table.Modes) scores.Set(mode, difficulty, table.Version, points);
    }
  return {};
}

ErrorText FindScoreError(const LevelSettings& settings, LevelDifficulty difficulty) {
  constexpr int DefaultVersion = 0;
  for (const GameMode mode : base::AllGameModes) {
    const bool hasPoints = settings.ScoreHandlersSettings.Get(mode, difficulty, DefaultVersion).has_value();
    if (mode != GameMode::MathPuzzle && !hasPoints)
      return base::Format("no points for {0} {1}", base::NameOf(mode), base::NameOf(difficulty));
  }
  return {};
}

ErrorText FindWeightError(const LevelSettings& settings, LevelDifficulty difficulty) {
  const std::string_view name = base::NameOf(difficulty);
  const auto weights = settings.ProbabilityAlgorithm.Get(difficulty);
  if (weights.empty()) return base::Format("no probability weights for {0}", name);
  for (const auto& [selectableDifficulty, weight] : weights)
    if (weight < 0 || !IsSupported(settings, selectableDifficulty))
      return base::Format("{0} has an invalid probability weight for {1}, or is not supported",
                          base::NameOf(selectableDifficulty), name);
  return {};
}

ErrorText FindError(const LevelSettings& settings) {
  if (!IsSupported(settings, settings.ClassicDefaultDifficulty) ||
      !IsSupported(settings, settings.KillerDefaultDifficulty))
    return "a default difficulty is not supported";
  for (const LevelDifficulty difficulty : settings.SupportedDifficulties) {
    if (auto error = FindScoreError(settings, difficulty)) return error;
    if (auto error = FindWeightError(settings, difficulty)) return error;
  }
  return {};
}
}  // namespace

std::optional<LevelSettings> ParseLevelSettings(std::string_view json, std::string& error) {
  const auto parsedSettings = core::FromJson<LevelSettingsJson>(json, &error);
  if (!parsedSettings) return {};
  LevelSettings settings = *parsedSettings;
  settings.ProbabilityAlgorithm.Rows = parsedSettings->Weights;
  ErrorText foundError = AddScoreSettings(parsedSettings->Scores, settings.ScoreHandlersSettings);
  if (!foundError) foundError = FindError(settings);
  if (!foundError) return settings;
  error = *foundError;
  return {};
}

}  // namespace game
