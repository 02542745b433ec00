#include "core/saves/data_provider.h"

#include <gtest/gtest.h>

#include "base/runtime.h"
#include "base/terms/game_modes.h"

namespace core {

struct Medal {
  int Id = 0;
  base::GameMode Mode = base::GameMode::Classic;
  std::optional<std::string> Name = "none";
  float Share = 0.5f;
  bool operator==(const Medal&) const = default;
};
template <>
struct JsonRecord<Medal> {
  static constexpr std::tuple Fields{JsonField{"id", &Medal::Id}, JsonField{"mode", &Medal::Mode},
                                     JsonField{"name", &Medal::Name}, JsonField{"share", &Medal::Share}};
};

namespace {

class DataProvider : public testing::Test {
 protected:
  template <class T>
  void ExpectStoredAs(const T& value, const std::string& text) {
    store.SetValue("key", value);
    EXPECT_EQ(preferences.GetText("key"), text);
    EXPECT_EQ(store.GetValue<T>("key"), value) << text;
  }

  base::Runtime runtime{
      std::make_unique<base::SimulatedClock>(base::DateTime(), base::TimeSpan::FromHours(2))};
  MemoryPreferences preferences;
  KeyValueDataProvider store{preferences};
};

TEST_F(DataProvider, StoresEachTypeAsReadableText) {
  ExpectStoredAs(true, "True");
  ExpectStoredAs(-42, "-42");
  ExpectStoredAs(std::uint64_t{UINT64_MAX}, "18446744073709551615");
  ExpectStoredAs(std::uint8_t{200}, "200");
  ExpectStoredAs('x', "x");
  ExpectStoredAs(std::string("a \"b\""), "a \"b\"");
  ExpectStoredAs(0.0001f, "0.0001");
  ExpectStoredAs(0.00001f, "1E-05");
  ExpectStoredAs(1e20, "1E+20");
  ExpectStoredAs(base::GameMode::Jigsaw, "2");
  const base::DateTime date(2026, 1, 31, 10, 5, 0);
  ExpectStoredAs(date.AddSeconds(0.25).WithKind(base::DateKind::Utc), "\"2026-01-31T10:05:00.25Z\"");
  ExpectStoredAs(date.WithKind(base::DateKind::Local), "\"2026-01-31T10:05:00+02:00\"");
  ExpectStoredAs(date, "\"2026-01-31T10:05:00\"");
  ExpectStoredAs(std::map<base::GameMode, std::vector<int>>{{base::GameMode::Killer, {1, 2}}},
                 R"({"Killer":[1,2]})");
  ExpectStoredAs(Medal{3, base::GameMode::Killer, std::nullopt, 0.1f},
                 R"({"id":3,"mode":1,"name":null,"share":0.1})");
  ExpectStoredAs(std::optional<Medal>(), "null");
}

TEST_F(DataProvider, RoundsNumbersToSevenDigits) {
  store.SetValue("key", 1.23456789f);
  EXPECT_EQ(preferences.GetText("key"), "1.234568");
}

TEST_F(DataProvider, ReturnsTheDefaultForMissingAndInvalidValues) {
  const int byDefault = 7;
  preferences.entries = {{"empty", ""}, {"word", "abc"}, {"300", "300"}, {"incomplete", "{\"id\":"}};
  EXPECT_EQ(store.GetValue("missing", byDefault), byDefault);
  EXPECT_EQ(store.GetValue("empty", byDefault), byDefault);
  EXPECT_TRUE(store.HasKey("empty"));
  EXPECT_EQ(store.GetValue("word", byDefault), byDefault);
  EXPECT_EQ(preferences.GetText("word"), "abc");
  EXPECT_EQ(store.GetValue<std::uint8_t>("300", byDefault), byDefault);
  EXPECT_EQ(store.GetValue("300", std::int64_t{byDefault}), 300);
  EXPECT_EQ(store.GetValue("incomplete", Medal{byDefault}).Id, byDefault);
}

TEST_F(DataProvider, IgnoresSpacesAndCaseInFlags) {
  preferences.entries = {{"flag", " true "}};
  EXPECT_TRUE(store.GetValue("flag", false));
}

TEST_F(DataProvider, LimitsCountsSoThatTheyCanBeIncreased) {
  preferences.entries = {{"lowest", "-2147483648"}, {"highest", "2147483647"}};
  EXPECT_EQ(store.GetCount("lowest"), 0);
  EXPECT_EQ(store.GetCount("highest") + 1, 2147483647);
}

TEST_F(DataProvider, DeletesValues) {
  preferences.entries = {{"word", "abc"}};
  store.Delete("word");
  store.Delete("missing");
  EXPECT_FALSE(store.HasKey("word"));
}

TEST(Json, ReadsRecordsWithUnusualSpelling) {
  const auto medal = FromJson<Medal>(R"( {"ID" : "4", "later": [{}], "Mode": "EvenOdd"} )");
  EXPECT_EQ(medal, (Medal{4, base::GameMode::EvenOdd}));
  EXPECT_EQ(FromJson<std::vector<Medal>>(R"([{"share":null}])"), std::vector{Medal()});
}

TEST(Json, RejectsInvalidAndOversizedText) {
  std::string tooManyValues = "[0";
  for (int i = 0; i < 500'000; ++i) tooManyValues += ",0";
  tooManyValues += "]";
  const std::string tooDeep(100000, '[');
  for (const std::string& text : {std::string("{\"id\":1"), std::string("[1,]"), std::string("{\"id\":{}}"),
                                  std::string(), tooDeep, tooManyValues}) {
    std::string error;
    EXPECT_FALSE(FromJson<Medal>(text, &error));
    EXPECT_FALSE(error.empty());
  }
}

TEST(Json, WritesTextAsItWasRead) {
  const std::string text = R"({"a":[1,2.5,"\u0001\n\"é",true,null],"b":{}})";
  EXPECT_EQ(Json::Parse(text)->ToText(), text);
}

}  // namespace
}  // namespace core
