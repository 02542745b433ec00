// Reads any bytes as records that between them hold every kind of field. What can be read must be
// written and read again without a change.
#include <cstdlib>

#include "features/avatars/wire/avatar_models.h"
#include "features/avatars/wire/catalogues.h"
#include "features/awards/wire/award_models.h"
#include "features/awards/wire/medal_table.h"
#include "features/awards/wire/messages.h"
#include "features/best_scores/wire/best_scores.h"
#include "features/events/wire/croco_save_data.h"
#include "features/puzzle_of_the_day/wire/sudoku_of_the_day.h"
#include "features/stars/wire/difficulty_progress.h"
#include "features/unlock/wire/unlock_data.h"
#include "serialization/records/events_exclude.h"
#include "serialization/records/level_config.h"
#include "serialization/records/level_data.h"
#include "serialization/records/progress.h"
#include "serialization/records/settings.h"
#include "serialization/serializer.h"

using namespace serialization;

namespace {
template <class T>
void Read(std::span<const std::uint8_t> bytes) {
  const auto record = TryDeserialize<T>(bytes);
  if (!record) return;
  const auto written = Serialize(*record);
  if (!written) return;  // broken letters grow when they are mended, so a text may have become too long
  const auto again = TryDeserialize<T>(*written);
  if (!again || Serialize(*again) != written) std::abort();
}

template <class... Records>
void ReadAs(std::span<const std::uint8_t> bytes) {
  (Read<Records>(bytes), ...);
}
}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  ReadAs<avatars::AvatarsDataModel, avatars::AvatarsCatalogResponseBasicModel>({data, size});
  ReadAs<awards::AwardsMigrationData, awards::AwardsDataModel, awards::AwardsCatalogResponseModel>(
      {data, size});
  ReadAs<best_scores::BestScoresSerializableData, events::CrocoSaveData, stars::DiffProgressData,
         EventsExcludeLevelsData, KillerLevelSaveConfig, ClassicLevelSaveData, unlock::UnlockData,
         UserSkillData, GlobalSettingsSaveData, puzzle_of_the_day::SudokuOfTheDaySerializableData>(
      {data, size});
  return 0;
}
