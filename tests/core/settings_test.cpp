#include <gtest/gtest.h>

#include "core/legacy/old_settings.h"
#include "core/services/project_context.h"
#include "core/settings/gameplay_rules.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

using enum base::SettingsItemType;
using Controller = GlobalSettingsSerializationController;

class Settings : public testing::Test {
 protected:
  Controller Open(bool isTablet = false) { return Controller(file, preferences, isTablet, config); }

  SettingsConfig config{{{Sound, {.startValue = true, .hideForTablets = true}},
                         {CellZoom, {.startValue = false, .hide = true, .needUpdate = false}}}};
  MemoryPreferences preferences;
  KeyValueDataProvider store{preferences};
  TemporaryFolder folder;
  base::Path file = folder.path / "settings.dat";
};

TEST_F(Settings, AreWrittenBeforeTheyAreTold) {
  Controller controller = Open();
  GlobalSettings settings(controller);
  std::string told;
  const auto changed = settings.Changed.Subscribe([&](base::SettingsItemType type) {
    told += std::string(base::NameOf(type)) + (Open().GetSettings(type).Value ? " on " : " off ");
  });
  settings.SetValue(Sound, false);
  settings.SetHideInSettingsPanelValue(Sound, true);
  EXPECT_EQ(told, "Sound off ");
  EXPECT_TRUE(Open().GetSettings(Sound).HideInSettingsPanel);
  EXPECT_FALSE(settings.GetValue(Timer));
}

TEST_F(Settings, TheFirstStartWritesEverySwitchThatThereIs) {
  Controller(file, preferences, false);
  const auto stored = SaveFile<serialization::GlobalSettingsSaveData>(file).Get().Settings;
  EXPECT_EQ(stored.size(), 18u);
  for (const auto type : base::GetEnumValues<base::SettingsItemType>())
    EXPECT_EQ(stored.at(static_cast<std::uint8_t>(type)).Value,
              type != NumberFirstInput && type != CellZoom && type != KakuroCombinations)
        << base::NameOf(type);
}

TEST_F(Settings, TheOldestOnesAreSpeltAsTheTakeOverReadsThem) {
  Json::Object old;
  for (const auto& [type, text] : OldSettings{.CellZoom = true}.ConvertToDictionary())
    old.emplace_back(base::NameOf(type), Json::Object{{"value", text}});
  EXPECT_EQ(old.size(), 13u);
  preferences.SetText("Settings", Json(old).ToText());
  EXPECT_FALSE(Open().GetSettings(Sound).Value);
  EXPECT_TRUE(Open().GetSettings(CellZoom).Value);
}

TEST_F(Settings, TheButtonForRequestsAndTheDevelopersSwitchesAreKept) {
  EXPECT_TRUE(DebugUtils::IsWinDebug(true)) << "without a store";
  Controller controller = Open();
  ProjectContext project;
  project.Services().BindExisting(controller);
  project.Services().BindExisting<IDataProvider>(store);
  preferences.entries = {{"LevelDebugInfo", "True"}, {"WinDebug", "False"}};
  EXPECT_TRUE(DebugUtils::IsLevelDebug(false));
  EXPECT_FALSE(DebugUtils::IsWinDebug(true));
  EXPECT_FALSE(ZendeskHelper::MyTicketsButtonActive());
  ZendeskHelper::SetMyTicketsButtonActive(true);
  EXPECT_TRUE(ZendeskHelper::MyTicketsButtonActive());
  EXPECT_EQ(Open().IsZendeskMyTicketsButtonActive(), 1);
}

TEST_F(Settings, BeginAsConfiguredAlsoWhenTheFileIsBroken) {
  for (const std::string& content : {std::string(), std::string("not a container")}) {
    if (!content.empty()) base::WriteFileSafely(file, content);
    EXPECT_TRUE(Open(true).GetSettings(Sound).Value);
    EXPECT_TRUE(Open().GetSettings(Sound).HideInSettingsPanel);
    EXPECT_TRUE(Open().GetSettings(CellZoom).HideInSettingsPanel);
  }
  EXPECT_TRUE(base::FileExists(base::Path(file) += ".broken"));
}

TEST_F(Settings, GainOnlyTheNewItemsThatAreMarked) {
  const SettingsConfig later{{{Timer, {.needUpdate = true}}, {Score, {.needUpdate = false}}}};
  Open();
  Controller(file, preferences, false, later);
  EXPECT_TRUE(Open().GetSettings(Timer).Value);
  EXPECT_FALSE(Open().GetSettings(Score).Value);
}

TEST_F(Settings, TakeOverOldPreferencesOnce) {
  const std::pair<std::string, bool> cases[] = {
      {R"({"Sound":{"value":"False","hideInSettingsPanel":true},"Unheard":{"value":"x"}})", false},
      {R"({"0":{"value":" false "},"Timer":{"value":"maybe"}})", false},
      {R"({"Sound":{"value":"False"},"10":{"value":"maybe"}})", true},
      {"not json", true},
  };
  for (const auto& [text, isSoundOn] : cases) {
    base::DeleteFile(file);
    preferences.entries = {{"Settings", text}, {"Theme", 2}};
    EXPECT_EQ(Open().GetSettings(Sound).Value, isSoundOn) << text;
    preferences.entries.clear();
    EXPECT_EQ(Open().GetSettings(Sound).Value, isSoundOn) << text;
    EXPECT_EQ(Open().Theme(), 2);
  }
}

TEST_F(Settings, ProfilesCountAndRemember) {
  const base::DateTime installed(2025, 3, 4, 5, 0, 0, base::DateKind::Utc);
  store.SetValue("install_date", installed);
  store.SetValue("level_attempt", 12);
  preferences.SetText(
      "TemplateProject.GameData.GameProfileManager",
      R"({"TotalFinishedLevels":10,"TotalFinishedDcLevels":3,"TotalFinishedSecretLevels":4})");
  for (int start = 0; start < 2; ++start) {
    UserProfileManager user(folder.path / "user.dat", store);
    EXPECT_EQ(user.InstallDate(), installed);
    EXPECT_EQ(user.LevelAttempt(), 12);
    GameProfileManager game(folder.path / "game.dat", store);
    std::vector<unsigned> heard;
    const auto changed =
        game.TotalFinishedLevelsForLoChanged.Subscribe([&](unsigned count) { heard.push_back(count); });
    game.SetTotalFinishedDcLevels(4);
    game.SetTotalFinishedLevels(10 + start);
    EXPECT_EQ(heard, start == 0 ? std::vector<unsigned>() : std::vector<unsigned>{8});
    preferences.entries.clear();
    if (start == 1) user.ClearAllUserData();
  }
  EXPECT_EQ(UserProfileManager(folder.path / "user.dat", store).InstallDate(), base::DateTime());
}

}  // namespace
}  // namespace core
