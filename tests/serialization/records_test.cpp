#include "features/puzzle_of_the_day/wire/sudoku_of_the_day.h"
#include "serialization/records/events_exclude.h"
#include "serialization/records/level_config.h"
#include "serialization/records/level_data.h"
#include "serialization/records/level_pack.h"
#include "serialization/records/progress.h"
#include "serialization/records/session.h"
#include "serialization/records/settings.h"
#include "serialization/serializer.h"
#include "tests/serialization/stored_form.h"

namespace serialization {
namespace {

// Players have files in this format, so the bytes must never change.
TEST(Records, AreStoredByteForByte) {
  ExpectStoredAs(FastGiantDeletedSerializableData{.FastGiantDeleted = true},
                 "01 15 00 01 00 13 00 00 00 06 00 19 00 00 00 02 00 00 00 D2 02 01 C8 02 C8 D2 01 00");
  ExpectStoredAs(
      StyleData{},
      "01 1C 00 01 00 13 00 00 00 0A 00 1D 00 00 00 07 00 00 00 01 04 01 CC 02 C8 03 C8 04 C8 01 00 00 "
      "00 00 00 00 00");
  ExpectStoredAs(HintsSerializableData{.hintsAmount = 3},
                 "01 04 00 01 00 13 00 00 00 06 00 19 00 00 00 04 00 00 00 28 02 01 CB 02 CB 28 03 00 00 00");
  ExpectStoredAs(
      UserProfileSaveData{.IsMigrated = true, .LevelAttempt = 5},
      "01 1B 00 01 00 13 00 00 00 08 00 1B 00 00 00 07 00 00 00 02 03 01 C8 02 D0 04 CC 02 01 00 00 05 "
      "00 00 00");
}

// If the index or the type of a field changed, the game could no longer read its players' files.
TEST(Records, HaveTheirOwnContainers) {
  const std::string game =
      " #101 #102 #103 array<int> array<int> array<bool> #104 bool byte array<#105> int; #101 bool byte; "
      "#102 int int float float int int; #103 int int int int int int int int int int int int list<int> int "
      "int "
      "int; #104 int int; #105 array<int> array<int> #104";
  const std::string config = "byte byte int array<int> array<int> int int int int int int";
  ExpectContainer<HintsSerializableData>(4, 6, "#40 ushort ushort");
  ExpectContainer<ClassicData>(7, 10, "#70 int array<byte> array<byte>");
  ExpectContainer<EventsExcludeLevelsData>(8, 15, "#80 map<int,#81>; #81 map<int,list<int>> long");
  ExpectContainer<KillerData>(9, 14, "#90 int array<byte> array<byte> array<array<byte>>");
  ExpectContainer<LevelSaveData>(10, 99, "#100" + game);
  ExpectContainer<ClassicLevelSaveData>(11, 99, "#110" + game);
  ExpectContainer<KillerLevelSaveData>(12, 99, "#120" + game);
  ExpectContainer<LevelDataSerialized>(13, 7, "#130 0:byte array<byte>");
  ExpectContainer<LevelSaveConfig>(14, 26, "#140 " + config);
  ExpectContainer<ClassicLevelSaveConfig>(15, 30, "#150 12:int int 1:" + config);
  ExpectContainer<KillerLevelSaveConfig>(16, 34, "#160 14:array<array<int>> 12:int int 1:" + config);
  ExpectContainer<LevelConfigSerialized>(17, 7, "#170 0:byte array<byte>");
  ExpectContainer<LevelSaveProgress>(18, 16, "#180 byte byte int array<byte> array<byte> text");
  ExpectContainer<FastGiantDeletedSerializableData>(21, 6, "#210 bool bool");
  ExpectContainer<MigrationProgressSerializableData>(22, 10, "#220 bool bool bool bool");
  ExpectContainer<DifficultiesOrderData>(23, 6, "#230 map<int,int>");
  ExpectContainer<LevelOrderData>(24, 5, "#240 list<int>");
  ExpectContainer<LevelDataUtilsData>(25, 10, "#250 int long int bool");
  ExpectContainer<GameProfileSaveData>(26, 12, "#1 bool int int int int");
  ExpectContainer<UserProfileSaveData>(27, 8, "#2 bool text 4:int");
  ExpectContainer<GlobalSettingsSaveData>(28, 18, "#3 map<byte,#4> int int int; #4 bool bool");
  ExpectContainer<PopupsSaveData>(28, 7, "#1 list<byte> byte");
  ExpectContainer<StyleData>(28, 10, "#1 int bool bool bool");
  ExpectContainer<UserSkillData>(33, 18, "#1 byte byte byte #2 bool; #2 int byte");
  ExpectContainer<SmartHintsData>(34, 8, "#1 long int bool");
  ExpectContainer<GameQuitData>(35, 22, "#1 text bool #2 bool; #2 bool bool bool bool text");
}

TEST(Records, ReadWhatWasStoredEmptyAsEmpty) {
  const auto expectAsItWas = []<class T>(const T& record) {
    EXPECT_EQ(TryDeserialize<T>(Serialize(record).value()), record) << Record<T>::Info.name;
  };
  expectAsItWas(EventsExcludeLevelsData{{{1, {.StartTime = 5}}, {2, {.Levels = {{0, {}}}}}}});
  expectAsItWas(DifficultiesOrderData{.Orders = {}});  // unlike a new record, which has some orders
}

TEST(Records, StoreDerivedFieldsFirst) {
  KillerLevelSaveConfig killer;
  killer.Groups = {{1, 2}};
  killer.NonetHeight = 3;
  killer.NonetWidth = 4;
  killer.Mode = 1;
  const base::Bytes bytes = Serialize(killer).value();
  const base::Bytes expected = Hex("A0 01 00 02 00 01 00 00 00 02 00 00 00 03 00 00 00 04 00 00 00 01");
  EXPECT_EQ(base::Bytes(bytes.begin() + 53, bytes.begin() + 53 + static_cast<int>(expected.size())),
            expected);
}

TEST(Records, KeepTheirRulesWhenRead) {
  const UserSkillData newPlayer{-1, -1, -1, LiveOpsUserSkillData{.EventId = -1, .USerSkill = -1}};
  const base::Bytes skill = Serialize(newPlayer).value();
  EXPECT_EQ(base::Bytes(skill.end() - 9, skill.end()), Hex("FF FF FF FF FF FF FF FF 00"));
  EXPECT_EQ(TryDeserialize<UserSkillData>(skill), newPlayer);
  EXPECT_EQ(TryDeserialize<UserSkillData>(Container("01 01 04 02", "01", "")), UserSkillData{});
}

// A saved level is rejected if one of its parts is missing. In other records, a missing part is replaced by a
// default one.
TEST(Records, TellWhatTheyCannotDoWithout) {
  base::Bytes game = Serialize(ClassicLevelSaveData{}).value();
  // The next class in the schema, after those of the root and the settings.
  ASSERT_EQ(game[19 + 28 + 6], 102);
  game[19 + 28 + 6] = 99;
  Reports reports;
  EXPECT_FALSE(TryDeserialize<ClassicLevelSaveData>(game));
  EXPECT_FALSE(TryDeserialize<ClassicLevelSaveData>(Container("6E 01 0B CC", "6E", "01 00 00 00")));
  EXPECT_EQ(reports.texts[1], "[Serializer] The container lacks LocalLevelSettingsData");

  EXPECT_EQ(TryDeserialize<GameQuitData>(Container("01 02 03 02 02 C8", "01", "01")),
            (GameQuitData{.IsPaused = true}));
}

}  // namespace
}  // namespace serialization
