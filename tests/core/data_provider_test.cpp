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
  void Check(const T& value, const std::string& text) {
    store.SetValue("key", value);
    EXPECT_EQ(preferences.GetText("key"), text);
    EXPECT_EQ(store.GetValue<T>("key"), value) << text;
  }

  base::Runtime runtime{
      std::make_unique<base::SimulatedClock>(base::DateTime(), base::TimeSpan::FromHours(2))};
  MemoryPreferences preferences;
  KeyValueDataProvider store{preferences};
};

TEST_F(DataProvider, KeepsEveryKindInItsOwnForm) {
  Check(true, "True");
  Check(-42, "-42");
  Check(std::uint64_t{UINT64_MAX}, "18446744073709551615");
  Check(std::uint8_t{200}, "200");
  Check('x', "x");
  Check(std::string("a \"b\""), "a \"b\"");
  Check(0.0001f, "0.0001");
  Check(0.00001f, "1E-05");
  Check(1e20, "1E+20");
  Check(base::GameMode::Jigsaw, "2");
  const base::DateTime date(2026, 1, 31, 10, 5, 0);
  Check(date.AddSeconds(0.25).WithKind(base::DateKind::Utc), "\"2026-01-31T10:05:00.25Z\"");
  Check(date.WithKind(base::DateKind::Local), "\"2026-01-31T10:05:00+02:00\"");
  Check(date, "\"2026-01-31T10:05:00\"");
  Check(std::map<base::GameMode, std::vector<int>>{{base::GameMode::Killer, {1, 2}}}, R"({"Killer":[1,2]})");
  Check(Medal{3, base::GameMode::Killer, std::nullopt, 0.1f}, R"({"id":3,"mode":1,"name":null,"share":0.1})");
  Check(std::optional<Medal>(), "null");
  store.SetValue("key", 1.23456789f);
  EXPECT_EQ(preferences.GetText("key"), "1.234568");
  EXPECT_EQ(store.GetValue<base::DateTime>("none", date), date);
}

TEST_F(DataProvider, ReadsWhatOthersWrote) {
  preferences.entries = {
      {"spelt", " true "}, {"empty", ""}, {"word", "abc"}, {"big", "300"}, {"cut", "{\"id\":"}};
  EXPECT_TRUE(store.GetValue("spelt", false));
  EXPECT_EQ(store.GetValue("empty", 7), 7);
  EXPECT_TRUE(store.HasKey("empty"));
  EXPECT_EQ(store.GetValue("word", 7), 7);
  EXPECT_EQ(store.GetValue<std::uint8_t>("big", 7), 7);
  EXPECT_EQ(store.GetValue("big", std::int64_t{7}), 300);
  EXPECT_EQ(store.GetValue("cut", Medal{5}).Id, 5);
  EXPECT_EQ(preferences.GetText("word"), "abc");
  preferences.entries.insert({{"least", "-2147483648"}, {"most", "2147483647"}});
  EXPECT_EQ(store.GetCount("least"), 0);
  EXPECT_EQ(store.GetCount("most") + 1, 2147483647);
  store.Delete("word");
  store.Delete("never there");
  EXPECT_FALSE(store.HasKey("word"));
}

TEST(Json, ForgivesWhatItCanAndRefusesTheRest) {
  const auto medal = FromJson<Medal>(R"( {"ID" : "4", "later": [{}], "Mode": "EvenOdd"} )");
  EXPECT_EQ(medal, (Medal{4, base::GameMode::EvenOdd}));
  EXPECT_EQ(FromJson<std::vector<Medal>>(R"([{"share":null}])"), std::vector{Medal()});
  std::string tooMany, error;
  for (int i = 0; i < 500'000; ++i) tooMany += ",0";
  for (const std::string& text : {std::string("{\"id\":1"), std::string("[1,]"), std::string("{\"id\":{}}"),
                                  std::string(100000, '['), std::string(), "[0" + tooMany + "]"}) {
    error.clear();
    EXPECT_FALSE(FromJson<Medal>(text, &error));
    EXPECT_FALSE(error.empty());
  }
  const std::string text = R"({"a":[1,2.5,"\u0001\n\"é",true,null],"b":{}})";
  EXPECT_EQ(Json::Parse(text)->ToText(), text);
}

}  // namespace
}  // namespace core
