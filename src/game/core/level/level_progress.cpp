#include "game/core/level/level_progress.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "base/runtime.h"
#include "serialization/records/level_config.h"
#include "serialization/serializer.h"

namespace game {

using base::Bytes;
using base::GameMode;

namespace {

void MarkCorrectCellsAsRewarded(LevelData& data, const LevelConfig& config) {
  for (std::size_t i = 0; i < data.Cells.size() && i < config.CellsData.size(); ++i)
    data.RewardedCells.push_back(config.DigitOf(data.Cells[i]) == config.CellsData[i]);
}

LocalSettingsType ParseSettingsType(std::uint8_t savedType) {
  for (const auto type : {LocalSettingsType::Dc, LocalSettingsType::LiveOps})
    if (savedType == static_cast<std::uint8_t>(type)) return type;
  return LocalSettingsType::Default;
}

}  // namespace

std::optional<std::string> FixProgressIfNeed(LevelProgress& progress) {
  if (!progress.Level) return "the puzzle can't be read";
  if (!progress.Data) return "the state of the game can't be read";
  const LevelConfig& config = *progress.Level;
  LevelData& data = *progress.Data;
  if (auto error = FindError(config)) return error;
  if (data.RewardedCells.empty()) MarkCorrectCellsAsRewarded(data, config);
  return FindError(data, config);
}

std::shared_ptr<LevelData> RestoreLevelData(GameMode mode, const serialization::LevelSaveData& record) {
  auto data = std::make_shared<LevelData>(mode, ParseSettingsType(record.LocalSettings.Type),
                                          record.LocalSettings.ErrorsLimit);
  static_cast<serialization::LevelStatisticsData&>(data->Statistics) = record.Statistics;
  data->Analytics.Load(record.Analytics);
  data->Cells = record.Cells;
  data->Edits = record.Edits;
  data->RewardedCells = record.RewardedCells;
  data->SelectedCellPosition = {record.SelectedCellPosition.X, record.SelectedCellPosition.Y};
  data->EditEnabled = record.EditEnabled;
  if (record.FastMode == SavedFastModeOff || record.FastMode == SavedFastModeOn)
    data->FastMode = record.FastMode == SavedFastModeOn;
  // The newest step is saved first.
  for (const BoardSnapshot& undoStep : record.History | std::views::reverse)
    data->History.Push(undoStep.Cells, undoStep.Edits,
                       {undoStep.SelectedCellPosition.X, undoStep.SelectedCellPosition.Y});
  data->HintsCount.Set(record.HintsCount);
  return data;
}

namespace {

enum EnvelopeType : std::uint8_t { ClassicLevel = 0, KillerLevel = 1 };

template <class Envelope, class Record>
std::optional<Bytes> SerializeInEnvelope(EnvelopeType type, const Record& record) {
  std::optional<Bytes> recordBytes = serialization::Serialize(record);
  if (!recordBytes) return std::nullopt;
  Envelope envelope;
  envelope.Type = type;
  envelope.DataBytes = std::move(*recordBytes);
  return serialization::Serialize(envelope);
}

// Only classic and killer levels can be saved. For other variants, returns an envelope without a level, which
// can't be loaded.
template <class Envelope>
std::optional<Bytes> SerializeUnsupportedVariant() {
  return serialization::Serialize(Envelope());
}

// Copies the fields that all variants have, from a LevelConfig to its record or back. They have the same
// names in both.
template <class Source, class Target>
void CopyCommonFields(const Source& source, Target& target) {
  target.Mode = static_cast<decltype(target.Mode)>(source.Mode);
  target.Difficulty = static_cast<decltype(target.Difficulty)>(source.Difficulty);
  target.LevelId = source.LevelId;
  target.CellsData = source.CellsData;
  target.CellsVisibilityData = source.CellsVisibilityData;
  target.Height = source.Height;
  target.Width = source.Width;
  target.MaxNumber = source.MaxNumber;
  target.MaxMistakesCount = source.MaxMistakesCount;
  target.TimeLimit = source.TimeLimit;
  target.OriginTimeLimit = source.OriginTimeLimit;
  target.NonetHeight = source.NonetHeight;
  target.NonetWidth = source.NonetWidth;
}

// Returns the cell to save as the selected one. When a level is loaded in fast mode, the digit in this cell
// is chosen on the number pad. So this must be a cell with the currently chosen digit, or else an empty one.
CellPosition FindSelectedCellToSave(const LevelData& data) {
  const CellPosition selectedCell = data.SelectedCellPosition;
  const bool isDigitChosenBeforeCell = data.FastMode == true;
  if (!isDigitChosenBeforeCell || !data.ChosenDigit) return selectedCell;

  const int boardWidth = static_cast<int>(std::lround(std::sqrt(data.Cells.size())));
  const int largestDigit = boardWidth;
  const auto digitOf = [largestDigit](int cellValue) {
    const bool isLocked = cellValue > largestDigit;
    return isLocked ? cellValue - largestDigit : cellValue;
  };
  const int chosenDigit = *data.ChosenDigit;
  const int selectedValue = data.Cells[selectedCell.x + selectedCell.y * boardWidth];
  const int selectedDigit = digitOf(selectedValue);
  if (selectedDigit == 0 || selectedDigit == chosenDigit) return selectedCell;

  // The number pad deselects a digit when the player places its last copy.
  const bool isPlacedByPlayer = selectedValue == selectedDigit;
  const bool isLastCopy =
      isPlacedByPlayer && std::ranges::count(data.Cells, selectedDigit, digitOf) >= largestDigit;
  if (chosenDigit == 0 && isLastCopy) return selectedCell;

  for (const int wantedDigit : {chosenDigit, 0}) {
    const auto cell = std::ranges::find(data.Cells, wantedDigit, digitOf);
    if (cell == data.Cells.end()) continue;
    const int index = static_cast<int>(cell - data.Cells.begin());
    return {index % boardWidth, index / boardWidth};
  }
  return selectedCell;
}

template <class Record>
Record CreateLevelDataRecord(const LevelData& data) {
  Record record;
  const LocalLevelSettings& settings = data.LocalSettings;
  const bool isEvent = settings.Type() == LocalSettingsType::LiveOps;
  record.LocalSettings = {.ErrorsLimit = !isEvent && settings.ErrorsLimit(),
                          .Type = static_cast<std::uint8_t>(settings.Type())};
  record.Statistics = data.Statistics;
  record.Analytics = *data.Analytics;
  record.Cells = data.Cells;
  record.Edits = data.Edits;
  record.RewardedCells = data.RewardedCells;
  const CellPosition selectedCell = FindSelectedCellToSave(data);
  record.SelectedCellPosition = {selectedCell.x, selectedCell.y};
  record.EditEnabled = data.EditEnabled;
  if (data.FastMode) record.FastMode = *data.FastMode ? SavedFastModeOn : SavedFastModeOff;
  for (int age = 0; age < data.History.Count(); ++age) record.History.push_back(data.History[age]);
  record.HintsCount = data.HintsCount.Value();
  return record;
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
  if (config.Mode == GameMode::Classic) {
    ClassicLevelSaveConfig record;
    CopyCommonFields(config, record);
    return SerializeInEnvelope<LevelConfigSerialized>(ClassicLevel, record);
  }
  if (config.Mode == GameMode::Killer) {
    KillerLevelSaveConfig record;
    CopyCommonFields(config, record);
    record.Groups = config.Groups;
    return SerializeInEnvelope<LevelConfigSerialized>(KillerLevel, record);
  }
  return SerializeUnsupportedVariant<LevelConfigSerialized>();
}

std::optional<LevelConfig> TryDeserializeLevelConfig(std::span<const std::uint8_t> bytes) {
  using namespace serialization;
  const auto envelope = TryDeserialize<LevelConfigSerialized>(bytes);
  if (!envelope) return std::nullopt;
  LevelConfig config;
  if (envelope->Type == ClassicLevel) {
    const auto record = TryDeserialize<ClassicLevelSaveConfig>(envelope->DataBytes);
    if (!record) return std::nullopt;
    CopyCommonFields(*record, config);
  } else if (envelope->Type == KillerLevel) {
    const auto record = TryDeserialize<KillerLevelSaveConfig>(envelope->DataBytes);
    if (!record) return std::nullopt;
    CopyCommonFields(*record, config);
    config.Groups = record->Groups;
  } else {
    return std::nullopt;
  }
  if (const auto error = FindError(config)) {
    base::LogError("LevelProgressSerializer", "invalid saved puzzle: " + *error);
    return std::nullopt;
  }
  return config;
}

std::optional<Bytes> SerializeLevelData(const LevelData& data) {
  using namespace serialization;
  if (data.Mode == GameMode::Classic)
    return SerializeInEnvelope<LevelDataSerialized>(ClassicLevel,
                                                    CreateLevelDataRecord<ClassicLevelSaveData>(data));
  if (data.Mode == GameMode::Killer)
    return SerializeInEnvelope<LevelDataSerialized>(KillerLevel,
                                                    CreateLevelDataRecord<KillerLevelSaveData>(data));
  return SerializeUnsupportedVariant<LevelDataSerialized>();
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
  return serialization::Serialize(
      serialization::LevelSaveProgress{.Mode = static_cast<std::uint8_t>(progress.Mode),
                                       .Difficulty = static_cast<std::uint8_t>(progress.Difficulty),
                                       .Id = progress.Id,
                                       .Data = std::move(*data),
                                       .Level = std::move(*level),
                                       .Version = progress.Version});
}

std::optional<LevelProgress> TryDeserializeLevelProgress(std::span<const std::uint8_t> bytes) {
  const auto record = serialization::TryDeserialize<serialization::LevelSaveProgress>(bytes);
  if (!record) return std::nullopt;
  LevelProgress progress{.Mode = static_cast<GameMode>(record->Mode),
                         .Difficulty = static_cast<base::LevelDifficulty>(record->Difficulty),
                         .Id = record->Id,
                         .Data = TryDeserializeLevelData(record->Data),
                         .Level = TryDeserializeLevelConfig(record->Level),
                         .Version = record->Version};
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
