#include "game/levels/difficulty/user_skill_data.h"
#include "serialization/serializer.h"
#include "tests/serialization/container_help.h"
#include "tests/serialization/saved_game.h"

namespace serialization {

struct TestRecord {
  int Before = -1;
  int After = -1;
  std::string Text;
  std::map<int, bool> Flags;
  std::vector<SelectedCellPositionData> Positions;

  bool operator==(const TestRecord&) const = default;
};

template <>
struct Record<TestRecord> {
  static constexpr RecordInfo Info{.name = "Probe", .classId = 1, .payloadType = 1};
  static constexpr std::tuple Fields{Field{5, &TestRecord::Before}, Field{6, &TestRecord::After},
                                     Field{7, &TestRecord::Text}, Field{8, &TestRecord::Flags},
                                     Field{10, &TestRecord::Positions}};
};

namespace {

constexpr std::string_view TestRecordMarker = "01";

TEST(Container, SkipsUnknownFieldsOfEveryType) {
  struct UnknownField {
    std::string_view type;  // the bytes of the type in the schema
    std::string_view data;
  };
  const UnknownField fields[] = {
      {"C8", "01"},
      {"C9", "FF"},
      {"CA", "01 02"},
      {"CB", "01 02"},
      {"CC", "01 02 03 04"},
      {"CD", "01 02 03 04"},
      {"CE", "01 02 03 04 05 06 07 08"},
      {"CF", "01 02 03 04 05 06 07 08"},
      {"D0", "03 00 61 62 63"},
      {"D0", "00 00"},
      {"D4", "01 02"},
      {"D5", "01 02 03 04"},
      {"D6", "01 02 03 04 05 06 07 08"},
      {"D7", ""},
      {"FF", ""},
      {"D1 C9", "03 00 01 02 03"},
      {"D1 CC", "02 00 01 02 03 04 05 06 07 08"},
      {"D2 D0", "02 00 01 00 61 00 00"},
      {"D1 D1 CA", "02 00 01 00 01 02 00 00"},
      {"D3 CC D2 CC", "01 00 07 00 00 00 02 00 01 02 03 04 05 06 07 08"},
      {"D3 D0 02", "01 00 01 00 61 09 01 00 62"},
      {"02", "09 01 00 61"},
      {"D2 02", "02 00 09 01 00 61 08 00 00"},
  };
  for (const auto& [type, data] : fields) {
    SCOPED_TRACE(type);
    const std::string schema = "01 03 05 CC 09 " + std::string(type) + " 06 CC 02 02 01 C9 02 D0";
    const std::string eleven = "0B 00 00 00 ", twentyTwo = "16 00 00 00";
    const std::string content = eleven + std::string(data) + (data.empty() ? "" : " ") + twentyTwo;
    const auto record = TryDeserialize<TestRecord>(CreateContainer(schema, TestRecordMarker, content));
    ASSERT_TRUE(record);
    EXPECT_EQ(record->Before, 11);
    EXPECT_EQ(record->After, 22);
  }
}

TEST(Container, ReadsFieldsInStoredOrderAndKeepsDefaultsOfMissingOnes) {
  const auto record = TryDeserialize<TestRecord>(
      CreateContainer("01 02 06 CC 05 CC", TestRecordMarker, "16 00 00 00 0B 00 00 00 FF"));
  EXPECT_EQ(record, (TestRecord{.Before = 11, .After = 22}));
  EXPECT_EQ(TryDeserialize<TestRecord>(CreateContainer("01 00", TestRecordMarker, "")), TestRecord{});
}

TEST(Container, RepairsInvalidTextAndFlags) {
  const std::string schemaWithTextAndFlags = "01 02 07 D0 08 D3 CC C8";
  const std::string invalidText = "03 00 61 FF 62 ";
  const std::string flagCount = "02 00 ", validFlag = "01 00 00 00 01 ", invalidFlag = "02 00 00 00 02";
  const auto record = TryDeserialize<TestRecord>(CreateContainer(
      schemaWithTextAndFlags, TestRecordMarker, invalidText + flagCount + validFlag + invalidFlag));
  ASSERT_TRUE(record);
  EXPECT_EQ(record->Text, "a\uFFFDb");
  EXPECT_EQ(record->Flags, (std::map<int, bool>{{1, true}, {2, false}}));
}

TEST(Container, IsRejectedSilentlyIfItsSchemaIsEmpty) {
  CapturedErrors errors;
  std::string failure;
  EXPECT_FALSE(TryDeserialize<TestRecord>(CreateContainer("", TestRecordMarker, "01 02 03 04"), &failure));
  EXPECT_TRUE(failure.empty());
  EXPECT_TRUE(errors.texts.empty());
}

TEST(Container, ReportsOnceWhyItCannotBeRead) {
  const std::string schemaWithoutFields = "01 00", otherMarker = "05";
  base::Bytes otherVersion = CreateContainer(schemaWithoutFields, TestRecordMarker, "");
  otherVersion[0] = 2;
  const std::string schemaWithFieldOfMissingClass = "01 01 09 07";
  const std::string schemaWithFlags = "01 01 08 D3 CC C8";
  const std::string sameFlagTwice = "02 00 01 00 00 00 01 01 00 00 00 01";
  const std::string schemaWithPositionsOfMissingClass = "01 01 0A D1 68";
  const std::string onePosition = "01 00 00 00 00 00 00 00 00 00";
  const std::pair<base::Bytes, std::string> cases[] = {
      {{}, "[Serializer] The container ends too early"},
      {otherVersion, "[Serializer] Required version not equal to supported. required 2"},
      {CreateContainer(schemaWithoutFields, otherMarker, ""),
       "ProbeGeneratedContainer. DeserializeContent. wrong marker. has: 5, wait: 1"},
      {CreateContainer(schemaWithFieldOfMissingClass, TestRecordMarker, "01 02"),
       "VardSerializer.SkipCustomTypeItem Try skip unknown type with id: '7'"},
      {CreateContainer(schemaWithFlags, TestRecordMarker, sameFlagTwice),
       "[Serializer] A dictionary holds the same key twice"},
      {CreateContainer(schemaWithPositionsOfMissingClass, TestRecordMarker, onePosition),
       "[Serializer] The container lacks SelectedCellPositionData"},
  };
  for (const auto& [container, expectedError] : cases) {
    CapturedErrors errors;
    std::string error;
    EXPECT_FALSE(TryDeserialize<TestRecord>(container, &error));
    EXPECT_EQ(error, expectedError);
    EXPECT_EQ(errors.texts, std::vector{expectedError});
  }
}

TEST(Container, IsRejectedIfItsEndIsMissing) {
  const ClassicLevelSaveData savedGame = SavedGame(4, 2);
  const base::Bytes container = *Serialize(savedGame);
  CapturedErrors errors;
  for (std::size_t length = 0; length < container.size(); ++length) {
    const auto incompleteContainer = std::span(container).first(length);
    EXPECT_FALSE(TryDeserialize<ClassicLevelSaveData>(incompleteContainer)) << length;
  }
  EXPECT_EQ(errors.texts.size(), container.size());
  EXPECT_EQ(TryDeserialize<ClassicLevelSaveData>(container), savedGame);
}

// Creates a schema in which each class contains the next one four times. The last one is empty.
base::Bytes CreateExponentialSchema() {
  base::Bytes schema = Hex("01 01 09 02");
  for (std::uint8_t id = 2, next = 3; id < 30; ++id, ++next)
    for (const std::uint8_t byte : {id, std::uint8_t{4}, id, next, next, next, id, next, next, next})
      schema.push_back(byte);
  for (const std::uint8_t byte : {30, 0}) schema.push_back(byte);
  return schema;
}

// Without limits, containers like these could take almost forever to read, or exhaust the memory.
TEST(Container, IsRejectedIfReadingItWouldNeverEnd) {
  const std::string tooDeep = "[Serializer] The records nest too deep";
  const std::string tooManyValues = "[Serializer] Too many empty values";
  const std::string classThatContainsItself = "01 01 09 02 02 01 01 02";
  std::string fortyNestedLists = "01 01 09";
  for (int i = 0; i < 40; ++i) fortyNestedLists += " D1";
  const std::string listOfListsOfEmptyValues = "01 01 09 D1 D1 D7";
  const std::string twoListsWith65535Values = "02 00 FF FF FF FF";
  const std::pair<base::Bytes, std::string> cases[] = {
      {CreateContainer(classThatContainsItself, TestRecordMarker, ""), tooDeep},
      {CreateContainer(fortyNestedLists + " CC", TestRecordMarker, "00 00"), tooDeep},
      {CreateContainer(CreateExponentialSchema(), 1, {}), tooManyValues},
      {CreateContainer(listOfListsOfEmptyValues, TestRecordMarker, twoListsWith65535Values), tooManyValues},
  };
  for (const auto& [container, expectedError] : cases) {
    CapturedErrors errors;
    EXPECT_FALSE(TryDeserialize<TestRecord>(container));
    EXPECT_EQ(errors.texts, std::vector{expectedError});
  }
}

TEST(Container, IsNotCreatedIfATextOrListIsTooLong) {
  constexpr std::size_t MaxLength = 65535;
  CapturedErrors errors;
  TestRecord record{.Text = std::string(MaxLength, 'a')};
  EXPECT_EQ(TryDeserialize<TestRecord>(Serialize(record).value()), record);
  EXPECT_TRUE(errors.texts.empty());

  record.Text += 'a';
  EXPECT_FALSE(Serialize(record));
  const std::vector<SelectedCellPositionData> tooManyPositions(MaxLength + 1);
  EXPECT_FALSE(Serialize(TestRecord{.Positions = tooManyPositions}));
  EXPECT_EQ(errors.texts.size(), 2u);
}

TEST(Container, ContainsADefaultRecordInsteadOfAMissingOne) {
  CapturedErrors errors;
  const game::UserSkillData withoutEventSkill;
  const game::UserSkillData withDefaultEventSkill{.UserSkillThisEvent = game::LiveOpsUserSkillData{}};
  EXPECT_EQ(Serialize(withoutEventSkill), Serialize(withDefaultEventSkill));
  const std::string missingRecord = "[VardSerializer] NullRef type: \"LiveOpsUserSkillData\"";
  EXPECT_EQ(errors.texts, (std::vector{missingRecord, missingRecord}))
      << "reported when the size is calculated and again when the bytes are written";
}

}  // namespace
}  // namespace serialization
