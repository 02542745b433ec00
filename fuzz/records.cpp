// Tests all records that are sent or stored on their own, not only as a part of other records. If a record
// can be read, it must not change when it is written and read again.
#include <cstdlib>

#include "base/vdr/vdr_package_parser.h"
#include "content/cached/cached_content_provider.h"
#include "features/avatars/wire/avatar_models.h"
#include "features/avatars/wire/catalogues.h"
#include "features/avatars/wire/profile_messages.h"
#include "features/awards/wire/award_models.h"
#include "features/awards/wire/medal_table.h"
#include "features/awards/wire/messages.h"
#include "features/best_scores/wire/best_scores.h"
#include "features/book/rules/balance.h"
#include "features/book/wire/book_saves.h"
#include "features/croco/rules/balance_checks.h"
#include "features/croco/rules/crossing.h"
#include "features/croco/rules/lagoon.h"
#include "features/cross_promo/wire/cross_promo.h"
#include "features/events/chains/chain_records.h"
#include "features/events/wire/cdn_response.h"
#include "features/events/wire/croco_save_data.h"
#include "features/events/wire/package_registry.h"
#include "features/holiday/wire/records.h"
#include "features/puzzle_of_the_day/wire/sudoku_of_the_day.h"
#include "features/ranks/wire/user_progress_data.h"
#include "features/session_analytics/wire/session_analytics_data.h"
#include "features/stars/wire/difficulty_progress.h"
#include "features/team_race/wire/race_messages.h"
#include "features/team_race/wire/race_saves.h"
#include "features/unlock/wire/unlock_data.h"
#include "fuzz/frame/readers.h"
#include "fuzz/frame/sample.h"
#include "serialization/records/events_exclude.h"
#include "serialization/records/level_config.h"
#include "serialization/records/level_data.h"
#include "serialization/records/level_pack.h"
#include "serialization/records/progress.h"
#include "serialization/records/session.h"
#include "serialization/records/settings.h"
#include "serialization/serializer.h"

namespace fuzz {

using namespace serialization;

namespace {
template <class T>
bool ReadAndWriteAgain(Input input) {
  const auto record = TryDeserialize<T>(input);
  if (!record) return false;
  const auto written = Serialize(*record);
  // Invalid characters were replaced with longer ones, so a string may now be too long to be written.
  if (!written) return true;
  const auto again = TryDeserialize<T>(*written);
  if (!again || Serialize(*again) != written) std::abort();
  return true;
}

template <class T>
Reader Of(std::string owner = {}) {
  return {owner.append(Record<T>::Info.name), ReadAndWriteAgain<T>, {SeedOf(Serialize(Sample<T>()).value())}};
}

// Reads an event's level and reward configuration from a pack, and checks it in the same way as the event
// does.
template <class T>
Reader BalanceOf(const std::string& pack, const std::string& name, bool (*isValid)(T&)) {
  base::VDRPackageParser package;
  package.Initialize(base::ProgramFolder() / "served" / pack);
  const auto read = [isValid](Input input) {
    std::optional<T> balance = TryDeserialize<T>(input);
    return balance && isValid(*balance);
  };
  return {pack + ": " + name, read, {SeedOf(package.ResourceBytes(name).value())}};
}

bool IsValidQuest(croco::CrocoQuestEventBalanceData& balance) {
  if (!croco::FindErrors(balance).empty()) return false;
  base::Random random(1);
  croco::CrocoQuestEventData quest;
  croco::FillInitialProgress(quest, balance, Sample<croco::CrocoQuestEventSequenceData>(), random);
  croco::FinishLevel(quest, random);
  croco::ApplyCurrentProgress(quest);
  croco::CalculateRewardsForPlayer([](auto) { return true; }, quest.Rewards,
                                   quest.ProgressActual.PlayersAliveCount);
  croco::CalculatePath({}, static_cast<int>(quest.GameplayData.LevelsTotal), {90, 40}, 360);
  return true;
}

bool IsValidSequence(croco::CrocoQuestEventSequenceData& sequence) {
  return croco::FindErrors(sequence).empty();
}

bool IsValidBook(book::EventBalance& balance) {
  for (book::SegmentBalance& segment : balance.Segments) book::CalculateUnsavedFields(segment);
  return book::FindErrors(balance).empty() &&
         book::FindStructureDifference(balance.Segments.front(), balance.Segments.back()).empty();
}

bool IsValidHoliday(holiday::EventBalance& balance) {
  balance.CalculateUnsavedFields();
  return holiday::FindErrors(balance).empty() && balance.Segments.back().GetRewardInfoByLevelIndex(1);
}
}  // namespace

std::vector<Reader> Readers() {
  return {
      // Requests to servers, and their responses.
      Of<awards::AwardsCatalogRequestModel>(),
      Of<awards::AwardsCatalogResponseModel>(),
      Of<awards::UserAwardsResponseModel>(),
      Of<awards::UserClaimedAwardsModel>(),
      Of<awards::AwardsMigrationRequestModel>(),
      Of<awards::AwardsMigrationResponseModel>(),
      Of<avatars::AvatarsCatalogRequestModel>(),
      Of<avatars::AvatarsCatalogResponseBasicModel>(),
      Of<avatars::AvatarsCatalogResponseSpecialModel>(),
      Of<avatars::AvatarsCatalogResponseGeneralModel>(),
      Of<avatars::UserAvatarsResponseModel>(),
      Of<avatars::UserClaimedAvatarsModel>(),
      Of<avatars::UserSetAvatarModel>(),
      Of<events::CdnResponse>(),
      Of<events::MasterConfig>(),
      Of<team_race::TeamRaceRequestDataModel>(),
      Of<team_race::TeamRaceResponseDataModel>(),
      // Stored data of features.
      Of<content::VDCSCachedContentData>(),
      Of<avatars::AvatarsSyncModels>(),
      Of<avatars::AvatarsDataModel>(),
      Of<awards::AwardsDataModel>(),
      Of<awards::AwardsSyncData>(),
      Of<awards::AwardsMigrationData>(),
      Of<best_scores::BestScoresSerializableData>(),
      Of<cross_promo::CrossPromoData>(),
      Of<puzzle_of_the_day::SudokuOfTheDaySerializableData>(),
      Of<ranks::UserProgressData>(),
      Of<session_analytics::SessionAnalyticsData>(),
      Of<stars::DiffProgressData>(),
      Of<unlock::UnlockData>(),
      // Stored data of live events, and their level and reward configurations.
      Of<events::CrocoSaveData>(),
      Of<events::PackagesCachingControllerData>(),
      Of<events::EventConfigData>(),
      Of<team_race::TeamRaceEventData>(),
      Of<events::ContestCommonData<team_race::TeamRaceEventMetaData>>(),
      Of<events::ContestFinishData<team_race::TeamRaceEventMetaData>>(),
      Of<croco::CrocoQuestEventData>(),
      Of<events::ContestCommonData<croco::CrocoQuestEventMetaData>>(),
      Of<events::ContestFinishData<croco::CrocoQuestEventMetaData>>(),
      BalanceOf("events/croco/any_levels.pack", "crocoquest_balance", IsValidQuest),
      BalanceOf("events/croco/levels.pack", "crocoquest_sequence", IsValidSequence),
      Of<book::EventsPersistantData>("book: "),
      Of<book::EventPersistantData>("book: "),
      Of<events::EventPackagesPersistantData<book::EventBalance>>("book: "),
      BalanceOf("events/book/levels.pack", "balance", IsValidBook),
      Of<holiday::EventsPersistantData>("holiday: "),
      Of<holiday::EventPersistantData>("holiday: "),
      Of<events::EventPackagesPersistantData<holiday::EventBalance>>("holiday: "),
      BalanceOf("events/holiday/levels.pack", "balance", IsValidHoliday),
      // Stored data of the core game, and its levels.
      Of<EventsExcludeLevelsData>(),
      Of<LevelSaveConfig>(),
      Of<ClassicLevelSaveConfig>(),
      Of<KillerLevelSaveConfig>(),
      Of<LevelConfigSerialized>(),
      Of<LevelSaveData>(),
      Of<ClassicLevelSaveData>(),
      Of<KillerLevelSaveData>(),
      Of<LevelDataSerialized>(),
      Of<LevelSaveProgress>(),
      Of<ClassicData>(),
      Of<KillerData>(),
      Of<DifficultiesOrderData>(),
      Of<LevelOrderData>(),
      Of<FastGiantDeletedSerializableData>(),
      Of<LevelDataUtilsData>(),
      Of<UserSkillData>(),
      Of<MigrationProgressSerializableData>(),
      Of<GameQuitData>(),
      Of<HintsSerializableData>(),
      Of<SmartHintsData>(),
      Of<GlobalSettingsSaveData>(),
      Of<GameProfileSaveData>(),
      Of<UserProfileSaveData>(),
      Of<StyleData>(),
      Of<PopupsSaveData>(),
  };
}

}  // namespace fuzz
