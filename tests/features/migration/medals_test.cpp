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
    // A medal raises two counts in the same map, one under its picture and one under its title.
    // Looking up a missing key later with `[]` gives 0.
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

const std::string MedalOf2023 = "RIO_SILVER";

// Returns one medal of each kind that the earlier Android app had.
std::string MakeSqlRowsOfAllAndroidMedals() {
  const std::string killerSeason = "7", otherSeason = "8";
  std::string rows;
  for (const auto& [name, award] : migration::AwardsListAndroid::Awards()) {
    // One medal gets the year 2023, so its text in the gallery shows whether the date of its own
    // row was used.
    const std::string date = name == MedalOf2023 ? "05.01.2023" : "05.01.2021";
    const std::string season = name.starts_with("KILLER") ? killerSeason : otherSeason;
    if (!rows.empty()) rows += ", ";
    rows += "('" + date + "', " + season + ", '" + name + "')";
  }
  return rows;
}

// The list has 310 names, which give 104 gold, 103 silver and 103 bronze medals. `GOLD` is among
// them with season 8, so the extra row of season 9 adds a second one and makes 105. The unknown
// name adds nothing and must not make the import fail.
TEST_F(ImportedMedals, IncludeAndroidMedalsOfAllSeasons) {
  const std::string goldMedalOfAnotherSeason = "('06.01.2021', 9, 'GOLD')";
  const std::string unknownMedal = "('01.01.2020', 9, 'UNKNOWN')";
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable,
                                     "INSERT INTO SeasonMedal VALUES " + goldMedalOfAnotherSeason + ", " +
                                         unknownMedal + ", " + MakeSqlRowsOfAllAndroidMedals()});
  ASSERT_EQ(Import("android"), NoError);
  // The restart makes the gallery show what the import has stored, not what it left in memory.
  KillAndStart();
  OpenGallery();
  auto medalCounts = CountMedalsByTitleAndPicture();
  constexpr int MedalsOfRecurringEvents = 6, MedalOfAnotherSeason = 1;
  EXPECT_EQ(medalCounts["awards/imported/gold"], 104 + MedalOfAnotherSeason);
  EXPECT_EQ(medalCounts["awards/imported/silver"], 103);
  EXPECT_EQ(medalCounts["awards/imported/bronze"], 103);
  EXPECT_EQ(medalCounts["Seasonal event"], MedalsOfRecurringEvents + MedalOfAnotherSeason)
      << "all other medals are named after their event";
  EXPECT_EQ(Get<awards::AwardsManager>().GetTotalUnwatched(), 0);
  const int rioMedal = migration::AwardsListAndroid::GetItem(MedalOf2023)->id;
  EXPECT_THAT(Texts("award_" + std::to_string(rioMedal)),
              testing::ElementsAre("Rio", testing::HasSubstr("2023")));
}

// Returns one medal of each kind that the earlier iOS app had.
std::string MakeSqlRowsOfAllIosMedals() {
  const std::string season = "7", date = "1600000000";
  std::string rows;
  for (const auto& [name, award] : migration::AwardsListIos::Awards()) {
    // A name such as `japan_1` is split into the theme `japan` and the grade 1. `grade` is a
    // `char` and is appended as that character, not as its code.
    const std::string theme = name.substr(0, name.size() - 2);
    const char grade = name.back();
    if (!rows.empty()) rows += ", ";
    rows += "(" + season + ", '" + theme + "', " + grade + ", " + date + ")";
  }
  return rows;
}

// The two `mapunivers` rows of season 5 differ in their time but count as one medal, and the list
// adds another for season 7, so there are 116 + 1 gold medals. `japan` occurs in seasons 6 and 7
// but counts once, since it isn't a recurring event. The row without a theme is ignored.
TEST_F(ImportedMedals, IncludeIosMedalsOnceAndRecurringOnesOncePerSeason) {
  const std::string sameMedalTwiceInAnotherSeason =
      "(5, 'mapunivers', 1, 1600000000), (5, 'mapunivers', 1, 1600000009)";
  const std::string japanMedalOf2023 = "(6, 'japan', 1, 1700000000)";
  const std::string medalWithoutTheme = "(6, '', 1, 1600000000)";
  WriteOldDatabase(
      _oldFolder.path,
      {IosMedalsTable, "INSERT INTO seasonal_awards VALUES " + sameMedalTwiceInAnotherSeason + ", " +
                           japanMedalOf2023 + ", " + medalWithoutTheme + ", " + MakeSqlRowsOfAllIosMedals()});
  setup.options = "--offline";
  ASSERT_EQ(Import("ios"), NoError);
  // German is chosen only for the start after the import, so the titles have to follow the current
  // language instead of being fixed by the import.
  setup.options = "--language de";
  KillAndStart();
  OpenGallery();
  auto medalCounts = CountMedalsByTitleAndPicture();
  constexpr int MedalsOfEachGrade = 116, MedalsOfRecurringEvents = 12, MedalOfAnotherSeason = 1;
  EXPECT_EQ(medalCounts["awards/imported/gold"], MedalsOfEachGrade + MedalOfAnotherSeason);
  EXPECT_EQ(medalCounts["awards/imported/silver"], MedalsOfEachGrade);
  EXPECT_EQ(medalCounts["awards/imported/bronze"], MedalsOfEachGrade);
  const std::string germanTitleOfRecurringEvents = "Saison-Event";
  EXPECT_EQ(medalCounts[germanTitleOfRecurringEvents], MedalsOfRecurringEvents + MedalOfAnotherSeason);
  // The medal shows the date of the season 6 row: 1700000000 seconds lie in November 2023,
  // 1600000000 in September 2020.
  const int japanMedal = migration::AwardsListIos::GetItem("japan_1")->id;
  EXPECT_THAT(Texts("award_" + std::to_string(japanMedal)),
              testing::ElementsAre("Japan", testing::HasSubstr("2023")));
}

}  // namespace
}  // namespace test
