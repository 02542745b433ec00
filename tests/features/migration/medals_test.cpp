// Tests that the gallery shows the medals that were imported from the earlier Android and iOS apps.
#include "features/awards/awards_manager.h"
#include "features/awards/sync/awards_meta_manager.h"
#include "features/migration/medals/awards_lists.h"
#include "tests/features/migration/old_files.h"

namespace test {
namespace {

class ImportedMedals : public ImportScenario {
 protected:
  void OpenGallery() {
    ToMenu();
    Tap("tab_me");
    Tap("me_awards", 1);
    Tap("awards_tab_events", 2);
  }
  // Counts the medals in the gallery by title and by picture.
  static std::map<std::string, int> CountMedalsByTitleAndPicture() {
    const auto& manager = Get<awards::AwardsManager>();
    std::map<std::string, int> counts;
    for (const auto& medal : manager.GetEventsAwards()) {
      const auto& entry = *manager.MetaManager().ProvideResponseAwardModel(medal.AwardId);
      ++counts[entry.Res];
      ++counts[entry.Meta.Localization.at(awards::TitleKey)];
    }
    return counts;
  }
};

// Returns the SQL values for one medal of each kind that the earlier Android app had, each after a comma.
std::string ListAllAndroidMedals() {
  std::string rows;
  for (const auto& [name, award] : migration::AwardsListAndroid::Awards()) {
    const std::string date = name == "RIO_SILVER" ? "05.01.2023" : "05.01.2021";
    const std::string season = name.starts_with("KILLER") ? "7" : "8";
    rows += ", ('" + date + "', " + season + ", '" + name + "')";
  }
  return rows;
}

TEST_F(ImportedMedals, IncludeAndroidMedalsOfAllSeasons) {
  const std::string goldMedalOfAnotherSeason = "('06.01.2021', 9, 'GOLD')";
  const std::string unknownMedal = "('01.01.2020', 9, 'UNKNOWN')";
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable,
                                     "INSERT INTO SeasonMedal VALUES " + goldMedalOfAnotherSeason + ", " +
                                         unknownMedal + ListAllAndroidMedals()});
  ASSERT_EQ(Import("android"), NoError);
  KillAndStart();
  OpenGallery();
  auto medalCounts = CountMedalsByTitleAndPicture();
  constexpr int MedalOfAnotherSeason = 1;
  EXPECT_EQ(medalCounts["awards/imported/gold"], 104 + MedalOfAnotherSeason);
  EXPECT_EQ(medalCounts["awards/imported/silver"], 103);
  EXPECT_EQ(medalCounts["awards/imported/bronze"], 103);
  // These medals are from recurring events. All others are named after their event.
  EXPECT_EQ(medalCounts["Seasonal event"], 6 + MedalOfAnotherSeason);
  EXPECT_EQ(Get<awards::AwardsManager>().GetTotalUnwatched(), 0);
  const int rioMedal = migration::AwardsListAndroid::GetItem("RIO_SILVER")->id;
  EXPECT_THAT(Texts("award_" + std::to_string(rioMedal)),
              testing::ElementsAre("Rio", testing::HasSubstr("2023")));
}

// Returns the SQL values for one medal of each kind that the earlier iOS app had, each after a comma.
std::string ListAllIosMedals() {
  std::string rows;
  for (const auto& [name, award] : migration::AwardsListIos::Awards()) {
    const std::string theme = name.substr(0, name.size() - 2);
    const char grade = name.back();
    rows += ", (7, '" + theme + "', " + grade + ", 1600000000)";
  }
  return rows;
}

TEST_F(ImportedMedals, IncludeIosMedalsOnceAndRecurringOnesOncePerSeason) {
  const std::string sameMedalTwiceInAnotherSeason =
      "(5, 'mapunivers', 1, 1600000000), (5, 'mapunivers', 1, 1600000009)";
  const std::string japanMedalOf2023 = "(6, 'japan', 1, 1700000000)";
  const std::string medalWithoutTheme = "(6, '', 1, 1600000000)";
  WriteOldDatabase(
      _oldFolder.path,
      {IosMedalsTable, "INSERT INTO seasonal_awards VALUES " + sameMedalTwiceInAnotherSeason + ", " +
                           japanMedalOf2023 + ", " + medalWithoutTheme + ListAllIosMedals()});
  setup.options = "--offline";
  ASSERT_EQ(Import("ios"), NoError);
  setup.options = "--language de";
  KillAndStart();
  OpenGallery();
  auto medalCounts = CountMedalsByTitleAndPicture();
  constexpr int MedalOfAnotherSeason = 1;
  EXPECT_EQ(medalCounts["awards/imported/gold"], 116 + MedalOfAnotherSeason);
  EXPECT_EQ(medalCounts["awards/imported/silver"], 116);
  EXPECT_EQ(medalCounts["awards/imported/bronze"], 116);
  EXPECT_EQ(medalCounts["Saison-Event"], 12 + MedalOfAnotherSeason);
  const int japanMedal = migration::AwardsListIos::GetItem("japan_1")->id;
  EXPECT_THAT(Texts("award_" + std::to_string(japanMedal)),
              testing::ElementsAre("Japan", testing::HasSubstr("2023")));
}

}  // namespace
}  // namespace test
