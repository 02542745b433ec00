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

TEST_F(ImportedMedals, AndroidMedalsAreShownOnce) {
  std::string rows = "INSERT INTO SeasonMedal VALUES ('06.01.2021', 9, 'GOLD'), ('01.01.2020', 9, 'UNKNOWN')";
  for (const auto& [name, award] : migration::AwardsListAndroid::Awards()) {
    const std::string date = name == "RIO_SILVER" ? "05.01.2023" : "05.01.2021";
    const std::string season = name.starts_with("KILLER") ? "7" : "8";
    rows += ", ('" + date + "', " + season + ", '" + name + "')";
  }
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable, rows});
  ASSERT_EQ(Import("android"), "");
  KillAndStart();
  OpenGallery();
  auto medalCounts = CountMedalsByTitleAndPicture();
  EXPECT_EQ(medalCounts["awards/imported/gold"], 105);
  EXPECT_EQ(medalCounts["awards/imported/silver"], 103);
  EXPECT_EQ(medalCounts["awards/imported/bronze"], 103);
  // These medals are from recurring events. All others are named after their event.
  EXPECT_EQ(medalCounts["Seasonal event"], 7);
  EXPECT_EQ(Get<awards::AwardsManager>().GetTotalUnwatched(), 0);
  const int rioMedal = migration::AwardsListAndroid::GetItem("RIO_SILVER")->id;
  EXPECT_THAT(Texts("award_" + std::to_string(rioMedal)),
              testing::ElementsAre("Rio", testing::HasSubstr("2023")));
}

TEST_F(ImportedMedals, IosMedalsAreShownOncePerSeason) {
  std::string rows =
      "INSERT INTO seasonal_awards VALUES (5, 'mapunivers', 1, 1600000000), (5, 'mapunivers', 1, "
      "1600000009), "
      "(6, 'japan', 1, 1700000000), (6, '', 1, 1600000000)";
  for (const auto& [name, award] : migration::AwardsListIos::Awards()) {
    const std::string theme = name.substr(0, name.size() - 2);
    const char medal = name.back();
    rows += ", (7, '" + theme + "', " + medal + ", 1600000000)";
  }
  WriteOldDatabase(_oldFolder.path, {IosMedalsTable, rows});
  setup.options = "--offline";
  ASSERT_EQ(Import("ios"), "");
  setup.options = "--language de";
  KillAndStart();
  OpenGallery();
  auto medalCounts = CountMedalsByTitleAndPicture();
  EXPECT_EQ(medalCounts["awards/imported/gold"], 117);
  EXPECT_EQ(medalCounts["awards/imported/silver"], 116);
  EXPECT_EQ(medalCounts["awards/imported/bronze"], 116);
  EXPECT_EQ(medalCounts["Saison-Event"], 13);
  EXPECT_THAT(Texts("award_5099"), testing::ElementsAre("Japan", testing::HasSubstr("2023")));
}

}  // namespace
}  // namespace test
