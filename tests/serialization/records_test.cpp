#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "features/puzzle_of_the_day/wire/sudoku_of_the_day.h"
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
#include "tests/serialization/stored_form.h"
#include "ui/themes/styles_controller.h"

namespace serialization {
namespace {

// Players have files in this format, so the bytes must never change.
TEST(Records, KeepTheirBytesInAllVersions) {
  ExpectStoredAs(game::FastGiantDeletedSerializableData{.FastGiantDeleted = true},
                 "01 15 00 01 00 13 00 00 00 06 00 19 00 00 00 02 00 00 00 D2 02 01 C8 02 C8 D2 01 00");
  ExpectStoredAs(
      ui::StyleData{},
      "01 1C 00 01 00 13 00 00 00 0A 00 1D 00 00 00 07 00 00 00 01 04 01 CC 02 C8 03 C8 04 C8 01 00 00 "
      "00 00 00 00 00");
  ExpectStoredAs(game::HintsSerializableData{.hintsAmount = 3},
                 "01 04 00 01 00 13 00 00 00 06 00 19 00 00 00 04 00 00 00 28 02 01 CB 02 CB 28 03 00 00 00");
  ExpectStoredAs(
      core::UserProfileSaveData{.IsMigrated = true, .LevelAttempt = 5},
      "01 1B 00 01 00 13 00 00 00 08 00 1B 00 00 00 07 00 00 00 02 03 01 C8 02 D0 04 CC 02 01 00 00 05 "
      "00 00 00");
}

// If the index or the type of a field changed, the game could no longer read its players' files.
TEST(Records, KeepTheirSchemasInAllVersions) {
  const std::string fieldsOfSavedLevel =
      " #101 #102 #103 array<int> array<int> array<bool> #104 bool byte array<#105> int; #101 bool byte; "
      "#102 int int float float int int; #103 int int int int int int int int int int int int list<int> int "
      "int "
      "int; #104 int int; #105 array<int> array<int> #104";
  const std::string fieldsOfLevelConfig = "byte byte int array<int> array<int> int int int int int int";
  ExpectContainerFormat<game::HintsSerializableData>(4, 6, "#40 ushort ushort");
  ExpectContainerFormat<game::ClassicData>(7, 10, "#70 int array<byte> array<byte>");
  ExpectContainerFormat<game::EventsExcludeLevelsData>(8, 15,
                                                       "#80 map<int,#81>; #81 map<int,list<int>> long");
  ExpectContainerFormat<game::KillerData>(9, 14, "#90 int array<byte> array<byte> array<array<byte>>");
  ExpectContainerFormat<LevelSaveData>(10, 99, "#100" + fieldsOfSavedLevel);
  ExpectContainerFormat<ClassicLevelSaveData>(11, 99, "#110" + fieldsOfSavedLevel);
  ExpectContainerFormat<KillerLevelSaveData>(12, 99, "#120" + fieldsOfSavedLevel);
  ExpectContainerFormat<LevelDataSerialized>(13, 7, "#130 0:byte array<byte>");
  ExpectContainerFormat<LevelSaveConfig>(14, 26, "#140 " + fieldsOfLevelConfig);
  ExpectContainerFormat<ClassicLevelSaveConfig>(15, 30, "#150 12:int int 1:" + fieldsOfLevelConfig);
  ExpectContainerFormat<KillerLevelSaveConfig>(
      16, 34, "#160 14:array<array<int>> 12:int int 1:" + fieldsOfLevelConfig);
  ExpectContainerFormat<LevelConfigSerialized>(17, 7, "#170 0:byte array<byte>");
  ExpectContainerFormat<LevelSaveProgress>(18, 16, "#180 byte byte int array<byte> array<byte> text");
  ExpectContainerFormat<game::FastGiantDeletedSerializableData>(21, 6, "#210 bool bool");
  ExpectContainerFormat<game::MigrationProgressSerializableData>(22, 10, "#220 bool bool bool bool");
  ExpectContainerFormat<game::DifficultiesOrderData>(23, 6, "#230 map<int,int>");
  ExpectContainerFormat<game::LevelOrderData>(24, 5, "#240 list<int>");
  ExpectContainerFormat<game::LevelDataUtilsData>(25, 10, "#250 int long int bool");
  ExpectContainerFormat<core::GameProfileSaveData>(26, 12, "#1 bool int int int int");
  ExpectContainerFormat<core::UserProfileSaveData>(27, 8, "#2 bool text 4:int");
  ExpectContainerFormat<core::GlobalSettingsSaveData>(28, 18, "#3 map<byte,#4> int int int; #4 bool bool");
  ExpectContainerFormat<game::PopupsSaveData>(28, 7, "#1 list<byte> byte");
  ExpectContainerFormat<ui::StyleData>(28, 10, "#1 int bool bool bool");
  ExpectContainerFormat<game::UserSkillData>(33, 18, "#1 byte byte byte #2 bool; #2 int byte");
  ExpectContainerFormat<game::SmartHintsData>(34, 8, "#1 long int bool");
  ExpectContainerFormat<game::GameQuitData>(35, 22, "#1 text bool #2 bool; #2 bool bool bool bool text");
}

TEST(Records, EmptyListsAndMapsStayEmpty) {
  const auto expectUnchangedWhenRead = []<class T>(const T& record) {
    EXPECT_EQ(TryDeserialize<T>(Serialize(record).value()), record) << Record<T>::Info.name;
  };
  expectUnchangedWhenRead(game::EventsExcludeLevelsData{{{1, {.StartTime = 5}}, {2, {.Levels = {{0, {}}}}}}});
  expectUnchangedWhenRead(
      game::DifficultiesOrderData{.Orders = {}});  // unlike a new record, which has some orders
}

TEST(Records, StoreFieldsOfTheDerivedClassBeforeInheritedOnes) {
  KillerLevelSaveConfig level;
  level.Groups = {{1, 2}};
  level.NonetHeight = 3;
  level.NonetWidth = 4;
  level.Mode = 1;
  const base::Bytes container = Serialize(level).value();
  const std::string classId = "A0 ", groupCount = "01 00 ", group = "02 00 01 00 00 00 02 00 00 00 ";
  const std::string nonetHeight = "03 00 00 00 ", nonetWidth = "04 00 00 00 ", inheritedMode = "01";
  const base::Bytes expectedBeginning =
      Hex(classId + groupCount + group + nonetHeight + nonetWidth + inheritedMode);
  const std::size_t schemaLength = 34;
  const auto content = std::span(container).subspan(ContainerHeaderSize + schemaLength);
  EXPECT_TRUE(std::ranges::equal(content.first(expectedBeginning.size()), expectedBeginning));
}

TEST(Records, UnknownSkillsAreStoredAsBytesWithTheValue255) {
  const game::UserSkillData newPlayer{-1, -1, -1, game::LiveOpsUserSkillData{.EventId = -1, .USerSkill = -1}};
  const base::Bytes container = Serialize(newPlayer).value();
  const base::Bytes expectedEnd = Hex("FF FF FF FF FF FF FF FF 00");
  EXPECT_TRUE(std::ranges::equal(std::span(container).last(expectedEnd.size()), expectedEnd));
  EXPECT_EQ(TryDeserialize<game::UserSkillData>(container), newPlayer);
}

TEST(Records, ASavedLevelIsRejectedIfItsStatisticsAreMissing) {
  base::Bytes savedLevel = Serialize(ClassicLevelSaveData{}).value();
  const std::uint8_t statisticsClassId = 102, fieldCount = 6, unknownClassId = 99;
  auto statisticsClass = std::ranges::search(savedLevel, std::array{statisticsClassId, fieldCount});
  ASSERT_FALSE(statisticsClass.empty());
  statisticsClass.front() = unknownClassId;
  CapturedErrors errors;
  EXPECT_FALSE(TryDeserialize<ClassicLevelSaveData>(savedLevel));
  EXPECT_EQ(errors.texts.size(), 1u);
}

TEST(Records, ASavedLevelIsRejectedIfItsSettingsAreMissing) {
  const base::Bytes levelWithOnlyOneNumber = CreateContainer("6E 01 0B CC", "6E", "01 00 00 00");
  CapturedErrors errors;
  EXPECT_FALSE(TryDeserialize<ClassicLevelSaveData>(levelWithOnlyOneNumber));
  EXPECT_EQ(errors.texts,
            std::vector<std::string>{"[Serializer] The container lacks LocalLevelSettingsData"});
}

TEST(Records, OtherRecordsReplaceAMissingPartByADefaultOne) {
  const base::Bytes skillsWithoutEventSkill = CreateContainer("01 01 04 02", "01", "");
  EXPECT_EQ(TryDeserialize<game::UserSkillData>(skillsWithoutEventSkill), game::UserSkillData{});
  const base::Bytes pausedGameWithoutLevel = CreateContainer("01 02 03 02 02 C8", "01", "01");
  EXPECT_EQ(TryDeserialize<game::GameQuitData>(pausedGameWithoutLevel),
            (game::GameQuitData{.IsPaused = true}));
}

}  // namespace
}  // namespace serialization
