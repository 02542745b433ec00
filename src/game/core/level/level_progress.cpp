#include "game/core/level/level_progress.h"

#include <algorithm>
#include <cmath>

#include "base/runtime.h"
#include "serialization/records/level_config.h"
#include "serialization/serializer.h"

namespace game {

using base::Bytes;
using base::GameMode;

std::optional<std::string> FixProgressIfNeed(LevelProgress& progress) {
  if (!progress.Level) return "the puzzle can't be read";
  if (!progress.Data) return "the state of the game can't be read";
  const LevelConfig& config = *progress.Level;
  LevelData& data = *progress.Data;
  if (auto error = FindError(config)) return error;
  if (data.RewardedCells.empty())
    for (std::size_t i = 0; i < data.Cells.size() && i < config.CellsData.size(); ++i)
      data.RewardedCells.push_back(data.Cells[i] == config.CellsData[i] ||
                                   data.Cells[i] == config.CellsData[i] + config.MaxNumber);
  return FindError(data, config);
}

std::shared_ptr<LevelData> RestoreLevelData(GameMode mode, const serialization::LevelSaveData& record) {
  const std::uint8_t savedType = record.LocalSettings.Type;
  const auto settingsType = savedType == 1 || savedType == 2 ? static_cast<LocalSettingsType>(savedType)
                                                             : LocalSettingsType::Default;
  auto data = std::make_shared<LevelData>(mode, settingsType, record.LocalSettings.ErrorsLimit);
  static_cast<serialization::LevelStatisticsData&>(data->Statistics) = record.Statistics;
  data->Analytics.Load(record.Analytics);
  data->Cells = record.Cells;
  data->Edits = record.Edits;
  data->RewardedCells = record.RewardedCells;
  data->SelectedCellPosition = {record.SelectedCellPosition.X, record.SelectedCellPosition.Y};
  data->EditEnabled = record.EditEnabled;
  if (record.FastMode == SavedFastModeOff || record.FastMode == SavedFastModeOn)
    data->FastMode = record.FastMode == SavedFastModeOn;
  for (auto snapshot = record.History.rbegin(); snapshot != record.History.rend(); ++snapshot)
    data->History.Push(snapshot->Cells, snapshot->Edits,
                       {snapshot->SelectedCellPosition.X, snapshot->SelectedCellPosition.Y});
  data->HintsCount.Set(record.HintsCount);
  return data;
}

namespace {

enum EnvelopeType : std::uint8_t { ClassicLevel = 0, KillerLevel = 1 };

// Serializes the record of a classic or killer level and wraps it in an envelope that stores the variant.
template <class Envelope, class ClassicRecord, class KillerRecord, class FillRecord>
std::optional<Bytes> SerializeInEnvelope(GameMode mode, FillRecord fillRecord) {
  Envelope envelope;
  std::optional<Bytes> recordBytes = Bytes();  // stays empty for other variants
  if (mode == GameMode::Classic) {
    recordBytes = serialization::Serialize(fillRecord(ClassicRecord{}));
  } else if (mode == GameMode::Killer) {
    envelope.Type = KillerLevel;
    recordBytes = serialization::Serialize(fillRecord(KillerRecord{}));
  }
  if (!recordBytes) return std::nullopt;
  envelope.DataBytes = std::move(*recordBytes);
  return serialization::Serialize(envelope);
}

void FillCommonFields(const LevelConfig& config, serialization::ClassicLevelSaveConfig& record) {
  record.Mode = static_cast<std::uint8_t>(config.Mode);
  record.Difficulty = static_cast<std::uint8_t>(config.Difficulty);
  record.LevelId = config.LevelId;
  record.CellsData = config.CellsData;
  record.CellsVisibilityData = config.CellsVisibilityData;
  record.Height = config.Height;
  record.Width = config.Width;
  record.MaxNumber = config.MaxNumber;
  record.MaxMistakesCount = config.MaxMistakesCount;
  record.TimeLimit = config.TimeLimit;
  record.OriginTimeLimit = config.OriginTimeLimit;
  record.NonetHeight = config.NonetHeight;
  record.NonetWidth = config.NonetWidth;
}

LevelConfig ReadCommonFields(const serialization::ClassicLevelSaveConfig& record) {
  LevelConfig config;
  config.Mode = static_cast<GameMode>(record.Mode);
  config.Difficulty = static_cast<base::LevelDifficulty>(record.Difficulty);
  config.LevelId = record.LevelId;
  config.CellsData = record.CellsData;
  config.CellsVisibilityData = record.CellsVisibilityData;
  config.Height = record.Height;
  config.Width = record.Width;
  config.MaxNumber = record.MaxNumber;
  config.MaxMistakesCount = record.MaxMistakesCount;
  config.SetTimeLimit(record.TimeLimit, record.OriginTimeLimit);
  config.NonetHeight = record.NonetHeight;
  config.NonetWidth = record.NonetWidth;
  return config;
}

// Returns the position to save as the selected cell. When a saved level is continued in fast mode, the digit
// in this cell is chosen on the number pad again. If the selected cell contains a different digit than the
// chosen one, for example after a hint, returns a cell with the chosen digit instead. If there is no such
// cell, returns an empty one, so that no digit is chosen.
CellPosition FindCellToSave(const LevelData& data) {
  const CellPosition selectedCell = data.SelectedCellPosition;
  if (data.FastMode != true || !data.ChosenDigit) return selectedCell;
  const int chosenDigit = *data.ChosenDigit;
  const int boardSize =
      static_cast<int>(std::lround(std::sqrt(data.Cells.size())));  // also the largest digit
  const auto digitOf = [boardSize](int cellValue) {
    return cellValue > boardSize ? cellValue - boardSize : cellValue;
  };
  const int cellValue = data.Cells[selectedCell.x + selectedCell.y * boardSize];
  const int digit = digitOf(cellValue);
  if (digit == 0 || digit == chosenDigit) return selectedCell;
  // The player has just placed the last copy of this digit, so the number pad has deselected it.
  const bool isUsedUp = cellValue == digit && std::ranges::count(data.Cells, digit, digitOf) >= boardSize;
  if (chosenDigit == 0 && isUsedUp) return selectedCell;
  for (const int wantedDigit : {chosenDigit, 0}) {
    const int cell =
        static_cast<int>(std::ranges::find(data.Cells, wantedDigit, digitOf) - data.Cells.begin());
    if (cell < std::ssize(data.Cells)) return {cell % boardSize, cell / boardSize};
  }
  return selectedCell;
}

void FillLevelRecord(const LevelData& data, serialization::LevelSaveData& record) {
  const LocalLevelSettings& settings = data.LocalSettings;
  const bool isEvent = settings.Type() == LocalSettingsType::LiveOps;
  record.LocalSettings = {!isEvent && settings.ErrorsLimit(), static_cast<std::uint8_t>(settings.Type())};
  record.Statistics = data.Statistics;
  record.Analytics = *data.Analytics;
  record.Cells = data.Cells;
  record.Edits = data.Edits;
  record.RewardedCells = data.RewardedCells;
  const CellPosition selectedCell = FindCellToSave(data);
  record.SelectedCellPosition = {selectedCell.x, selectedCell.y};
  record.EditEnabled = data.EditEnabled;
  if (data.FastMode) record.FastMode = *data.FastMode ? SavedFastModeOn : SavedFastModeOff;
  for (int age = 0; age < data.History.Count(); ++age) record.History.push_back(data.History[age]);
  record.HintsCount = data.HintsCount.Value();
}

template <class Record>
std::shared_ptr<LevelData> DeserializeLevelData(GameMode mode, std::span<const std::uint8_t> bytes) {
  const auto record = serialization::TryDeserialize<Record>(bytes);
  return record ? RestoreLevelData(mode, *record) : nullptr;
}

}  // namespace

namespace LevelProgressSerializer {

std::optional<Bytes> SerializeLevelConfig(const LevelConfig& config) {
  using namespace serialization;
  return SerializeInEnvelope<LevelConfigSerialized, ClassicLevelSaveConfig, KillerLevelSaveConfig>(
      config.Mode, [&]<class Record>(Record record) {
        FillCommonFields(config, record);
        if constexpr (std::is_same_v<Record, KillerLevelSaveConfig>) record.Groups = config.Groups;
        return record;
      });
}

std::optional<LevelConfig> TryDeserializeLevelConfig(std::span<const std::uint8_t> bytes) {
  const auto envelope = serialization::TryDeserialize<serialization::LevelConfigSerialized>(bytes);
  if (!envelope) return std::nullopt;
  std::optional<LevelConfig> config;
  if (envelope->Type == ClassicLevel) {
    if (const auto record =
            serialization::TryDeserialize<serialization::ClassicLevelSaveConfig>(envelope->DataBytes))
      config = ReadCommonFields(*record);
  } else if (envelope->Type == KillerLevel) {
    if (const auto record =
            serialization::TryDeserialize<serialization::KillerLevelSaveConfig>(envelope->DataBytes)) {
      config = ReadCommonFields(*record);
      config->Groups = record->Groups;
    }
  }
  if (!config) return std::nullopt;
  if (const auto error = FindError(*config)) {
    base::LogError("LevelProgressSerializer", "invalid saved puzzle: " + *error);
    return std::nullopt;
  }
  return config;
}

std::optional<Bytes> SerializeLevelData(const LevelData& data) {
  using namespace serialization;
  return SerializeInEnvelope<LevelDataSerialized, ClassicLevelSaveData, KillerLevelSaveData>(
      data.Mode, [&](auto record) {
        FillLevelRecord(data, record);
        return record;
      });
}

std::shared_ptr<LevelData> TryDeserializeLevelData(std::span<const std::uint8_t> bytes) {
  const auto envelope = serialization::TryDeserialize<serialization::LevelDataSerialized>(bytes);
  if (!envelope) return nullptr;
  if (envelope->Type == ClassicLevel)
    return DeserializeLevelData<serialization::ClassicLevelSaveData>(GameMode::Classic, envelope->DataBytes);
  if (envelope->Type == KillerLevel)
    return DeserializeLevelData<serialization::KillerLevelSaveData>(GameMode::Killer, envelope->DataBytes);
  return nullptr;
}

std::optional<Bytes> SerializeLevelProgress(const LevelProgress& progress) {
  if (!progress.Data || !progress.Level) return std::nullopt;
  auto data = SerializeLevelData(*progress.Data);
  auto level = SerializeLevelConfig(*progress.Level);
  if (!data || !level) return std::nullopt;
  return serialization::Serialize(serialization::LevelSaveProgress{
      static_cast<std::uint8_t>(progress.Mode), static_cast<std::uint8_t>(progress.Difficulty), progress.Id,
      std::move(*data), std::move(*level), progress.Version});
}

std::optional<LevelProgress> TryDeserializeLevelProgress(std::span<const std::uint8_t> bytes) {
  const auto record = serialization::TryDeserialize<serialization::LevelSaveProgress>(bytes);
  if (!record) return std::nullopt;
  LevelProgress progress{static_cast<GameMode>(record->Mode),
                         static_cast<base::LevelDifficulty>(record->Difficulty),
                         record->Id,
                         TryDeserializeLevelData(record->Data),
                         TryDeserializeLevelConfig(record->Level),
                         record->Version};
  if (const auto error = FixProgressIfNeed(progress)) {
    base::LogError("LevelProgressSerializer", "invalid saved game: " + *error);
    return std::nullopt;
  }
  return progress;
}

bool CheckProtocolVersion(std::span<const std::uint8_t> bytes) {
  return !bytes.empty() && bytes[0] == 1;
}

}  // namespace LevelProgressSerializer

}  // namespace game
