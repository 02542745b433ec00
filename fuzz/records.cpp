// Tests all records that are sent or stored. If a record can be read, it must not change when it is written
// and read again.
#include <cstdlib>

#include "base/vdr/vdr_package_parser.h"
#include "content/cached/cached_content_provider.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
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
#include "fuzz/frame/fuzz_target.h"
#include "fuzz/frame/sample.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/start/popups_data.h"
#include "game/levels/difficulty/fast_giant_delete_controller.h"
#include "game/levels/difficulty/level_data_utils_data.h"
#include "game/levels/difficulty/user_skill_data.h"
#include "game/levels/packs/level_pack.h"
#include "game/levels/saves/hints_data.h"
#include "game/levels/saves/save_reencoding.h"
#include "game/levels/selection/events_exclude_levels_storage.h"
#include "game/levels/selection/level_order_data.h"
#include "game/window/hint/smart_hints_data.h"
#include "serialization/records/level_config.h"
#include "serialization/records/level_data.h"
#include "serialization/serializer.h"
#include "ui/themes/styles_controller.h"

namespace fuzz {

using namespace serialization;

namespace {
// Compares the two written forms with each other and not with the input, because an input may
// encode the same record differently from Serialize. The first writing settles the form; from then
// on, reading and writing must give the same bytes. Comparing bytes also means that the record
// types need no comparison operators.
template <class T>
bool ReadAndWriteAgain(FuzzInput input) {
  const auto record = TryDeserialize<T>(input);
  if (!record) return false;
  const auto written = Serialize(*record);
  // Reading replaces invalid characters with longer ones, so a string may now be too long to be written.
  if (!written) return true;
  const auto secondRecord = TryDeserialize<T>(*written);
  // Three things count as a change: the written bytes can't be read, the second record can't be
  // written, or its bytes differ. In the second case Serialize returns an empty optional, which
  // never equals `written`.
  const bool isUnchanged = secondRecord && Serialize(*secondRecord) == written;
  // Ends the process, which a fuzzer reports as a crash together with the input. Returning false
  // would only mark the input as unreadable.
  if (!isUnchanged) std::abort();
  return true;
}

// `featurePrefix` distinguishes records of the same name in several features.
template <class T>
FuzzTarget CreateRecordTarget(std::string featurePrefix = {}) {
  // The seed is a sample record in its written form, so the fuzzer starts from an input that gets
  // past the reading. value() throws if the sample can't be written, which stops the listing of
  // the targets.
  const std::string seed = ToFuzzerSeed(Serialize(CreateSample<T>()).value());
  return {featurePrefix.append(Record<T>::Info.name), ReadAndWriteAgain<T>, {seed}};
}

// Creates a fuzz target that reads and validates an event's configuration. The seed is the configuration in a
// pack.
template <class T>
FuzzTarget CreateEventConfigurationTarget(const std::string& packPath, const std::string& resourceName,
                                          bool (*isValid)(T&)) {
  // Needed only for the seed. The function below captures just the check, so the pack may be
  // closed when this call ends.
  base::VDRPackageParser pack;
  pack.Initialize(base::ProgramFolder() / "served" / packPath);
  // Configurations are only read and checked here, not written again as in ReadAndWriteAgain. The
  // check gets a reference that it may change, because some checks calculate fields in the
  // configuration before they validate it.
  const auto read = [isValid](FuzzInput input) {
    std::optional<T> configuration = TryDeserialize<T>(input);
    return configuration && isValid(*configuration);
  };
  return {packPath + ": " + resourceName, read, {ToFuzzerSeed(pack.ResourceBytes(resourceName).value())}};
}

// Plays one level with a valid configuration. The results don't matter.
void CheckThatQuestDoesntCrash(const croco::CrocoQuestEventBalanceData& balance) {
  // A fixed seed, so that a configuration that crashes does so again when its input is repeated.
  base::Random random(1);
  croco::CrocoQuestEventData quest;
  // Fills the empty quest that all the later steps work on, so it has to come first. Only the
  // balance comes from the input; the sequence is a sample.
  croco::FillInitialProgress(quest, balance, CreateSample<croco::CrocoQuestEventSequenceData>(), random);
  croco::FinishLevel(quest, random);
  // Follows FinishLevel and comes before the rewards, which are calculated from the number of
  // players alive in ProgressActual.
  croco::ApplyCurrentProgress(quest);
  // Lets every reward through, so that none is left out of the calculation.
  const auto canBeShown = [](auto) { return true; };
  croco::CalculateRewardsForPlayer(canBeShown, quest.Rewards, quest.ProgressActual.PlayersAliveCount);
  // The path is calculated for the number of levels in the quest. The sizes below are constants,
  // so this count is the only thing that varies the path between inputs.
  const int levelCount = static_cast<int>(quest.GameplayData.LevelsTotal);
  const base::Vec2 crocodileSize{90, 40};
  const float screenWidth = 360;
  croco::CalculatePath({}, levelCount, crocodileSize, screenWidth);
}

// Plays a level only if FindErrors accepts the balance. A crash in the quest therefore means that
// a configuration passed the validation and still broke the rules, which is the case this target
// looks for.
bool IsValidQuest(croco::CrocoQuestEventBalanceData& balance) {
  if (!croco::FindErrors(balance).empty()) return false;
  CheckThatQuestDoesntCrash(balance);
  return true;
}

// Validates the sequence on its own. It isn't combined with the balance from the other target,
// which plays with a sample sequence instead.
bool IsValidSequence(croco::CrocoQuestEventSequenceData& sequence) {
  return croco::FindErrors(sequence).empty();
}

bool IsValidBook(book::EventBalance& balance) {
  // Done before FindErrors, so that the validation sees the segments with their calculated fields.
  // It therefore also runs on segments that turn out to be invalid, and has to cope with any
  // values that can be read.
  for (book::SegmentBalance& segment : balance.Segments) book::CalculateUnsavedFields(segment);
  if (!book::FindErrors(balance).empty()) return false;
  // Both front() and back() need at least one segment, and they run only once FindErrors has found
  // nothing. Only the first and the last segment are compared; with a single segment, it is
  // compared with itself.
  return book::FindStructureDifference(balance.Segments.front(), balance.Segments.back()).empty();
}

// Follows the same order as IsValidBook: calculate, validate, then use.
bool IsValidHoliday(holiday::EventBalance& balance) {
  holiday::CalculateUnsavedFields(balance);
  // The && keeps back() from running on a balance that has errors. A balance without errors still
  // counts as invalid if its last segment has no reward info for level index 1.
  return holiday::FindErrors(balance).empty() && balance.Segments.back().GetRewardInfoByLevelIndex(1);
}
}  // namespace

// Creates one target for each type of record, plus those for the configurations in packs. All
// seeds are made during this call: samples are written and packs are read from the served folder,
// so a sample that can't be written or a missing resource shows up before any input is tested.
std::vector<FuzzTarget> ListFuzzTargets() {
  // The book and holiday records need a prefix because both features have types called
  // EventsPersistantData and EventPersistantData. Their two "balance" configurations don't, since
  // the pack's path is already part of the name: "events/book/levels.pack: balance".
  return {
      // Requests to servers, and their responses.
      CreateRecordTarget<awards::AwardsCatalogRequestModel>(),
      CreateRecordTarget<awards::AwardsCatalogResponseModel>(),
      CreateRecordTarget<awards::UserAwardsResponseModel>(),
      CreateRecordTarget<awards::UserClaimedAwardsModel>(),
      CreateRecordTarget<awards::AwardsMigrationRequestModel>(),
      CreateRecordTarget<awards::AwardsMigrationResponseModel>(),
      CreateRecordTarget<avatars::AvatarsCatalogRequestModel>(),
      CreateRecordTarget<avatars::AvatarsCatalogResponseBasicModel>(),
      CreateRecordTarget<avatars::AvatarsCatalogResponseSpecialModel>(),
      CreateRecordTarget<avatars::AvatarsCatalogResponseGeneralModel>(),
      CreateRecordTarget<avatars::UserAvatarsResponseModel>(),
      CreateRecordTarget<avatars::UserClaimedAvatarsModel>(),
      CreateRecordTarget<avatars::UserSetAvatarModel>(),
      CreateRecordTarget<events::CdnResponse>(),
      CreateRecordTarget<events::MasterConfig>(),
      CreateRecordTarget<team_race::TeamRaceRequestDataModel>(),
      CreateRecordTarget<team_race::TeamRaceResponseDataModel>(),
      // Data saved by features.
      CreateRecordTarget<content::VDCSCachedContentData>(),
      CreateRecordTarget<avatars::AvatarsSyncModels>(),
      CreateRecordTarget<avatars::AvatarsDataModel>(),
      CreateRecordTarget<awards::AwardsDataModel>(),
      CreateRecordTarget<awards::AwardsSyncData>(),
      CreateRecordTarget<awards::AwardsMigrationData>(),
      CreateRecordTarget<best_scores::BestScoresSerializableData>(),
      CreateRecordTarget<cross_promo::CrossPromoData>(),
      CreateRecordTarget<puzzle_of_the_day::SudokuOfTheDaySerializableData>(),
      CreateRecordTarget<ranks::UserProgressData>(),
      CreateRecordTarget<session_analytics::SessionAnalyticsData>(),
      CreateRecordTarget<stars::DiffProgressData>(),
      CreateRecordTarget<unlock::UnlockData>(),
      // Data saved by live events, and their level and reward configurations.
      CreateRecordTarget<events::CrocoSaveData>(),
      CreateRecordTarget<events::PackagesCachingControllerData>(),
      CreateRecordTarget<events::EventConfigData>(),
      CreateRecordTarget<team_race::TeamRaceEventData>(),
      CreateRecordTarget<events::ContestCommonData<team_race::TeamRaceEventMetaData>>(),
      CreateRecordTarget<events::ContestFinishData<team_race::TeamRaceEventMetaData>>(),
      CreateRecordTarget<croco::CrocoQuestEventData>(),
      CreateRecordTarget<events::ContestCommonData<croco::CrocoQuestEventMetaData>>(),
      CreateRecordTarget<events::ContestFinishData<croco::CrocoQuestEventMetaData>>(),
      CreateEventConfigurationTarget("events/croco/any_levels.pack", "crocoquest_balance", IsValidQuest),
      CreateEventConfigurationTarget("events/croco/levels.pack", "crocoquest_sequence", IsValidSequence),
      CreateRecordTarget<book::EventsPersistantData>("book: "),
      CreateRecordTarget<book::EventPersistantData>("book: "),
      CreateRecordTarget<events::EventPackagesPersistantData<book::EventBalance>>("book: "),
      CreateEventConfigurationTarget("events/book/levels.pack", "balance", IsValidBook),
      CreateRecordTarget<holiday::EventsPersistantData>("holiday: "),
      CreateRecordTarget<holiday::EventPersistantData>("holiday: "),
      CreateRecordTarget<events::EventPackagesPersistantData<holiday::EventBalance>>("holiday: "),
      CreateEventConfigurationTarget("events/holiday/levels.pack", "balance", IsValidHoliday),
      // Data saved by the core game, and its levels.
      CreateRecordTarget<game::EventsExcludeLevelsData>(),
      CreateRecordTarget<LevelSaveConfig>(),
      CreateRecordTarget<ClassicLevelSaveConfig>(),
      CreateRecordTarget<KillerLevelSaveConfig>(),
      CreateRecordTarget<LevelConfigSerialized>(),
      CreateRecordTarget<LevelSaveData>(),
      CreateRecordTarget<ClassicLevelSaveData>(),
      CreateRecordTarget<KillerLevelSaveData>(),
      CreateRecordTarget<LevelDataSerialized>(),
      CreateRecordTarget<LevelSaveProgress>(),
      CreateRecordTarget<game::ClassicData>(),
      CreateRecordTarget<game::KillerData>(),
      CreateRecordTarget<game::DifficultiesOrderData>(),
      CreateRecordTarget<game::LevelOrderData>(),
      CreateRecordTarget<game::FastGiantDeletedSerializableData>(),
      CreateRecordTarget<game::LevelDataUtilsData>(),
      CreateRecordTarget<game::UserSkillData>(),
      CreateRecordTarget<game::MigrationProgressSerializableData>(),
      CreateRecordTarget<game::GameQuitData>(),
      CreateRecordTarget<game::HintsSerializableData>(),
      CreateRecordTarget<game::SmartHintsData>(),
      CreateRecordTarget<core::GlobalSettingsSaveData>(),
      CreateRecordTarget<core::GameProfileSaveData>(),
      CreateRecordTarget<core::UserProfileSaveData>(),
      CreateRecordTarget<ui::StyleData>(),
      CreateRecordTarget<game::PopupsSaveData>(),
  };
}

}  // namespace fuzz
