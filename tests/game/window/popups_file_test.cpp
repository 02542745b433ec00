#include "core/saves/data_provider.h"
#include "game/flow/start/tutorial_provider.h"
#include "tests/core/temporary_folder.h"

namespace game {
namespace {

using base::GameMode;

class PopupsFileTest : public testing::Test {
 protected:
  PopupsSerializationController Open() { return {_file, _preferences, _store}; }
  core::TemporaryFolder _folder;
  base::Path _file = _folder.path / "popups_settings.dat";
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
};

TEST_F(PopupsFileTest, HoldsTutorialsAndTheNextTip) {
  const base::Bytes head{1, 28, 0, 1, 0, 19, 0, 0, 0, 7, 0, 26, 0, 0, 0};
  const base::Bytes description{0, 0, 0, 1, 2, 1, 210, 201, 2, 201, 1};
  const auto file = [&](std::uint8_t length, std::initializer_list<std::uint8_t> content) {
    base::Bytes bytes = head;
    bytes.push_back(length);
    bytes.insert(bytes.end(), description.begin(), description.end());
    bytes.insert(bytes.end(), content);
    return bytes;
  };
  auto popups = Open();
  EXPECT_EQ(base::ReadFile(_file), file(3, {0, 0, 0}));
  popups.CompleteTutorial(GameMode::EvenOdd);
  popups.CompleteTutorial(GameMode::Killer);
  popups.CompleteTutorial(GameMode::EvenOdd);
  popups.SetPauseIconId(4);
  EXPECT_EQ(base::ReadFile(_file), file(5, {2, 0, 5, 1, 4}));
  EXPECT_TRUE(Open().IsTutorialCompleted(GameMode::Killer));
  EXPECT_FALSE(Open().IsTutorialCompleted(GameMode::Classic));
}

TEST_F(PopupsFileTest, TakesOverOldPreferences) {
  _preferences.entries["ClassicTutorialShown"] = 1;
  _store.SetValue("PauseOpenIconId", 300);
  EXPECT_TRUE(Open().IsTutorialCompleted(GameMode::Classic));
  EXPECT_EQ(Open().PauseIconId(), 44);
}

TEST_F(PopupsFileTest, IsMadeAnewWhenItCannotBeRead) {
  _preferences.entries["KillerTutorialShown"] = 1;
  ASSERT_TRUE(base::WriteFileSafely(_file, std::string_view("not a record")));
  EXPECT_TRUE(Open().IsTutorialCompleted(GameMode::Killer));
  EXPECT_EQ(base::ReadFile(_file)->size(), 31u);
}

}  // namespace
}  // namespace game
