#include <set>

#include "features/croco/wire/croco.h"
#include "features/stars/wire/difficulty_progress.h"
#include "serialization/records/events_exclude.h"
#include "serialization/records/level_config.h"
#include "serialization/records/level_data.h"
#include "serialization/records/level_pack.h"
#include "serialization/records/progress.h"
#include "serialization/records/session.h"
#include "serialization/records/settings.h"
#include "features/puzzle_of_the_day/wire/sudoku_of_the_day.h"
#include "serialization/serializer.h"
#include "tests/serialization/container_help.h"

namespace serialization {
namespace {

template <class T>
void ExpectStoredAs(const T& record, std::string_view hex) {
  SCOPED_TRACE(Record<T>::Info.name);
  EXPECT_EQ(Serialize(record), Hex(hex));
  EXPECT_EQ(TryDeserialize<T>(Hex(hex)), record);
}

// Files of players who have the game already.
TEST(Records, AreStoredByteForByte) {
  ExpectStoredAs(FastGiantDeletedSerializableData{.FastGiantDeleted = true},
                 "01 15 00 01 00 13 00 00 00 06 00 19 00 00 00 02 00 00 00 D2 02 01 C8 02 C8 D2 01 00");
  ExpectStoredAs(
      UserProgressData{},
      "01 05 00 01 00 13 00 00 00 0A 00 1D 00 00 00 0D 00 00 00 32 04 01 CC 02 CC 03 CC 04 C8 32 00 00 "
      "00 00 00 00 00 00 01 00 00 00 00");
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

// Gives every value another content, and counts the members that a record's table names.
class Filler {
 public:
  template <class T>
  void Fill(T& value) {
    ++_next;
    if constexpr (std::is_same_v<T, bool>) {
      value = true;
    } else if constexpr (StoredNumber<T>) {
      value = static_cast<T>(_next);
    } else if constexpr (std::is_same_v<T, std::string>) {
      value = std::to_string(_next);
    } else if constexpr (IsRecord<T>) {
      std::set<const void*> members;
      std::apply(
          [&](const auto&... field) {
            ((Fill(value.*field.member), members.insert(&(value.*field.member))), ...);
          },
          Record<T>::Fields);
      EXPECT_EQ(members.size(), std::tuple_size_v<std::remove_cvref_t<decltype(Record<T>::Fields)>>)
          << Record<T>::Info.name << " stores a member twice";
    } else if constexpr (IsOptional<T>) {
      Fill(value.emplace());
    } else if constexpr (IsDictionary<T>) {
      value.clear();
      Fill(value[static_cast<typename T::key_type>(_next)]);
      Fill(value[static_cast<typename T::key_type>(_next)]);
    } else {
      typename T::value_type element{};
      Fill(element);
      value = {element, {}};
    }
  }

 private:
  int _next = 0;
};

// The bytes 210 204 as "list<int>", a class as "#7".
std::string ReadType(const base::Bytes& bytes, std::size_t& at) {
  static constexpr std::array Names{"bool",  "byte", "short", "ushort", "int", "uint", "long",
                                    "ulong", "text", "array", "list",   "map", "",     "float"};
  const std::size_t id = bytes.at(at++);
  if (id < 200) return "#" + std::to_string(id);
  const std::string name = Names.at(id - 200);
  if (id < 209 || id > 211) return name;
  const std::string key = id == 211 ? ReadType(bytes, at) + "," : "";
  return name + "<" + key + ReadType(bytes, at) + ">";
}

// "#1 int 4:bool; #2 …": each class with its fields, and their index where it is not the next one.
std::string ReadSchema(const base::Bytes& bytes, std::size_t length) {
  std::string text;
  for (std::size_t at = 19; at < 19 + length;) {
    text += (text.empty() ? "#" : "; #") + std::to_string(bytes.at(at++));
    for (int left = bytes.at(at++), next = 1; left > 0; --left) {
      const int index = bytes.at(at++);
      text += index == next ? " " : " " + std::to_string(index) + ":";
      text += ReadType(bytes, at);
      next = index + 1;
    }
  }
  return text;
}

template <class T>
void ExpectContainer(int payloadType, int schemaLength, const std::string& schema) {
  SCOPED_TRACE(Record<T>::Info.name);
  T record;
  Filler().Fill(record);
  const base::Bytes bytes = Serialize(record).value();
  const auto number = [&](std::size_t at, int size) {
    int value = 0;
    while (size-- > 0) value = value << 8 | bytes.at(at + static_cast<std::size_t>(size));
    return value;
  };
  EXPECT_EQ(number(0, 1), 1);
  EXPECT_EQ(number(1, 2), payloadType);
  EXPECT_EQ(number(3, 2), 1);
  EXPECT_EQ(number(5, 4), 19);
  EXPECT_EQ(number(9, 2), schemaLength);
  EXPECT_EQ(number(11, 4), 19 + schemaLength);
  EXPECT_EQ(number(15, 4), static_cast<int>(bytes.size()) - 20 - schemaLength);
  EXPECT_EQ(number(19 + static_cast<std::size_t>(schemaLength), 1), bytes.at(19));
  EXPECT_EQ(ReadSchema(bytes, static_cast<std::size_t>(schemaLength)), schema);
  EXPECT_EQ(TryDeserialize<T>(bytes), record);
}

// A field that changed its index or its type would make the files of every player unreadable.
TEST(Records, HaveTheirOwnContainers) {
  const std::string game =
      " #101 #102 #103 array<int> array<int> array<bool> #104 bool byte array<#105> int; #101 bool byte; "
      "#102 int int float float int int; #103 int int int int int int int int int int int int list<int> int "
      "int "
      "int; #104 int int; #105 array<int> array<int> #104";
  const std::string config = "byte byte int array<int> array<int> int int int int int int";
  ExpectContainer<DiffProgressData>(
      1, 32, "#1 int short #2 #3 map<short,int> map<short,int>; #2 int short; #3 3:byte 1:int short");
  ExpectContainer<HintsSerializableData>(4, 6, "#40 ushort ushort");
  ExpectContainer<UserProgressData>(5, 10, "#50 int int int bool");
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
  // The first three fields are the classes 202, 202 and 201.
  ExpectContainer<SudokuOfTheDaySerializableData>(
      20, 47,
      "#200 short short byte map<ulong,byte> bool ulong bool; "
      "#202 ulong int int int ushort text byte float; #201 ulong ushort byte array<byte>");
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
  ExpectContainer<CrocoSaveData>(
      36, 34, "#1 int #2 bool; #2 #3 int; #3 uint uint text uint text int uint float bool");
  ExpectContainer<UnlockData>(37, 16, "#1 map<int,int> map<int,int> map<int,bool> bool");
}

TEST(Records, ReadWhatWasStoredEmptyAsEmpty) {
  const auto expectAsItWas = []<class T>(const T& record) {
    EXPECT_EQ(TryDeserialize<T>(Serialize(record).value()), record) << Record<T>::Info.name;
  };
  expectAsItWas(EventsExcludeLevelsData{{{1, {.StartTime = 5}}, {2, {.Levels = {{0, {}}}}}}});
  expectAsItWas(DifficultiesOrderData{.Orders = {}});  // of which a new one is not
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
  base::Bytes progress = Serialize(UserProgressData{}).value();
  progress[progress.size() - 5] = 0;
  EXPECT_EQ(TryDeserialize<UserProgressData>(progress)->Rank, 1);

  const UserSkillData newPlayer{-1, -1, -1, LiveOpsUserSkillData{.EventId = -1, .USerSkill = -1}};
  const base::Bytes skill = Serialize(newPlayer).value();
  EXPECT_EQ(base::Bytes(skill.end() - 9, skill.end()), Hex("FF FF FF FF FF FF FF FF 00"));
  EXPECT_EQ(TryDeserialize<UserSkillData>(skill), newPlayer);
  EXPECT_EQ(TryDeserialize<UserSkillData>(Container("01 01 04 02", "01", "")), UserSkillData{});
}

// A saved game that lacks one of its parts is no game; another record makes do with a new part.
TEST(Records, TellWhatTheyCannotDoWithout) {
  base::Bytes game = Serialize(ClassicLevelSaveData{}).value();
  ASSERT_EQ(game[19 + 28 + 6], 102);  // behind the root's class record and that of the settings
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
