#include "serialization/records/progress.h"
#include "serialization/serializer.h"
#include "tests/serialization/container_help.h"
#include "tests/serialization/saved_game.h"

namespace serialization {

struct Probe {
  int Before = -1;
  int After = -1;
  std::string Text;
  std::map<int, bool> Flags;
  std::vector<SelectedCellPositionData> Places;

  bool operator==(const Probe&) const = default;
};

template <>
struct Record<Probe> {
  static constexpr RecordInfo Info{.name = "Probe", .classId = 1, .payloadType = 1};
  static constexpr std::tuple Fields{Field{5, &Probe::Before}, Field{6, &Probe::After},
                                     Field{7, &Probe::Text}, Field{8, &Probe::Flags},
                                     Field{10, &Probe::Places}};
};

namespace {

TEST(Container, PassesOverUnknownFieldsOfEveryType) {
  struct Unknown {
    std::string_view type;  // the bytes of the type in the schema
    std::string_view data;
  };
  const Unknown cases[] = {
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
  for (const auto& [type, data] : cases) {
    SCOPED_TRACE(type);
    const std::string schema = "01 03 05 CC 09 " + std::string(type) + " 06 CC 02 02 01 C9 02 D0";
    const std::string content =
        "0B 00 00 00 " + std::string(data) + (data.empty() ? "" : " ") + "16 00 00 00";
    const auto read = TryDeserialize<Probe>(Container(schema, "01", content));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Before, 11);
    EXPECT_EQ(read->After, 22);
  }
}

TEST(Container, ReadsInStoredOrderAndKeepsDefaultsOfWhatIsMissing) {
  const auto read = TryDeserialize<Probe>(Container("01 02 06 CC 05 CC", "01", "16 00 00 00 0B 00 00 00 FF"));
  EXPECT_EQ(read, (Probe{.Before = 11, .After = 22}));
  EXPECT_EQ(TryDeserialize<Probe>(Container("01 00", "01", "")), Probe{});
}

TEST(Container, MendsBrokenTextAndOddBools) {
  const auto read = TryDeserialize<Probe>(
      Container("01 02 07 D0 08 D3 CC C8", "01", "03 00 61 FF 62 02 00 01 00 00 00 01 02 00 00 00 02"));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->Text, "a\uFFFDb");
  EXPECT_EQ(read->Flags, (std::map<int, bool>{{1, true}, {2, false}}));
}

TEST(Container, IsNoRecordWhenItsSchemaLacksTheRoot) {
  Reports reports;
  std::string failure;
  EXPECT_FALSE(TryDeserialize<Probe>(Container("", "01", "01 02 03 04"), &failure));
  EXPECT_TRUE(failure.empty());
  EXPECT_TRUE(reports.texts.empty());
}

TEST(Container, SaysOnceWhyItCannotBeRead) {
  base::Bytes otherVersion = Container("01 00", "01", "");
  otherVersion[0] = 2;
  const std::pair<base::Bytes, std::string> cases[] = {
      {{}, "[Serializer] The container ends too early"},
      {otherVersion, "[Serializer] Required version not equal to supported. required 2"},
      {Container("01 00", "05", ""),
       "ProbeGeneratedContainer. DeserializeContent. wrong marker. has: 5, wait: 1"},
      {Container("01 01 09 07", "01", "01 02"),
       "VardSerializer.SkipCustomTypeItem Try skip unknown type with id: '7'"},
      {Container("01 01 08 D3 CC C8", "01", "02 00 01 00 00 00 01 01 00 00 00 01"),
       "[Serializer] A dictionary holds the same key twice"},
      {Container("01 01 0A D1 68", "01", "01 00 00 00 00 00 00 00 00 00"),
       "[Serializer] The container lacks SelectedCellPositionData"},
  };
  for (const auto& [container, expected] : cases) {
    Reports reports;
    std::string failure;
    EXPECT_FALSE(TryDeserialize<Probe>(container, &failure));
    EXPECT_EQ(failure, expected);
    EXPECT_EQ(reports.texts, std::vector{expected});
  }
}

TEST(Container, CutAnywhereIsNoRecord) {
  const base::Bytes whole = *Serialize(SavedGame(4, 2));
  Reports reports;
  for (std::size_t length = 0; length < whole.size(); ++length)
    EXPECT_FALSE(TryDeserialize<ClassicLevelSaveData>(std::span(whole).first(length))) << length;
  EXPECT_EQ(reports.texts.size(), whole.size());
  EXPECT_EQ(TryDeserialize<ClassicLevelSaveData>(whole), SavedGame(4, 2));
}

// Without limits, reading these containers would take endless time or memory.
TEST(Container, RefusesWhatNeverEnds) {
  // Each class contains the next one four times. The last one is empty.
  base::Bytes widening = Hex("01 01 09 02");
  for (std::uint8_t id = 2, next = 3; id < 30; ++id, ++next)
    for (const std::uint8_t byte : {id, std::uint8_t{4}, id, next, next, next, id, next, next, next})
      widening.push_back(byte);
  for (const std::uint8_t byte : {30, 0}) widening.push_back(byte);
  std::string nested = "01 01 09";
  for (int i = 0; i < 40; ++i) nested += " D1";
  const std::pair<base::Bytes, std::string> cases[] = {
      {Container("01 01 09 02 02 01 01 02", "01", ""), "[Serializer] The records nest too deep"},
      {Container(nested + " CC", "01", "00 00"), "[Serializer] The records nest too deep"},
      {Container(widening, 1, {}), "[Serializer] Too many values without data"},
      {Container("01 01 09 D1 D1 D7", "01", "02 00 FF FF FF FF"),
       "[Serializer] Too many values without data"},
  };
  for (const auto& [container, expected] : cases) {
    Reports reports;
    EXPECT_FALSE(TryDeserialize<Probe>(container));
    EXPECT_EQ(reports.texts, std::vector{expected});
  }
}

TEST(Container, IsNotWrittenWhenACountDoesNotFit) {
  Reports reports;
  Probe probe{.Text = std::string(65535, 'a')};
  EXPECT_EQ(TryDeserialize<Probe>(Serialize(probe).value()), probe);
  EXPECT_TRUE(reports.texts.empty());
  probe.Text += 'a';
  EXPECT_FALSE(Serialize(probe));
  EXPECT_FALSE(Serialize(Probe{.Places = std::vector<SelectedCellPositionData>(65536)}));
  EXPECT_EQ(reports.texts.size(), 2u);
}

TEST(Container, ReportsAMissingRecordAndWritesANewOne) {
  Reports reports;
  const auto bytes = Serialize(UserSkillData{});
  EXPECT_EQ(bytes, Serialize(UserSkillData{.UserSkillThisEvent = LiveOpsUserSkillData{}}));
  // The missing record is reported twice: when the size is calculated and when the bytes are written.
  ASSERT_EQ(reports.texts.size(), 2u);
  EXPECT_EQ(reports.texts[0], "[VardSerializer] NullRef type: \"LiveOpsUserSkillData\"");
}

}  // namespace
}  // namespace serialization
