/*
 * Checks how the record of completed tutorials and the next pause tip is kept on disk. Loading a
 * controller already writes the file, and each change reaches it without a separate save call, so
 * the tests compare bytes or load a second controller. Without a usable file, values come from the
 * old preferences.
 */
#include "core/saves/data_provider.h"
#include "game/flow/start/popups_data.h"
#include "tests/core/temporary_folder.h"

namespace game {
namespace {

using base::GameMode;

class PopupsFileTest : public testing::Test {
 protected:
  // Members are built in the order of their declaration: the folder must precede the path inside
  // it, and the preferences must precede the store that wraps them.
  PopupsSerializationController Load() { return {_file, _preferences, _store}; }
  core::TemporaryFolder _folder;
  base::Path _file = _folder.path / "popups_settings.dat";
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
};

TEST_F(PopupsFileTest, ContainsTheCompletedTutorialsAndTheNextTip) {
  const auto createFile = [](std::initializer_list<std::uint8_t> content) {
    const base::Bytes header{1, 28, 0, 1, 0, 19, 0, 0, 0, 7, 0, 26, 0, 0, 0};
    const base::Bytes size{static_cast<std::uint8_t>(content.size()), 0, 0, 0};
    const base::Bytes schema{1, 2, 1, 210, 201, 2, 201, 1};
    base::Bytes file;
    for (const base::Bytes& part : {header, size, schema, base::Bytes(content)})
      file.insert(file.end(), part.begin(), part.end());
    return file;
  };
  auto popups = Load();
  EXPECT_EQ(base::ReadFile(_file), createFile({0, 0, 0}));
  popups.CompleteTutorial(GameMode::EvenOdd);
  popups.CompleteTutorial(GameMode::Killer);
  // A repeated completion adds nothing: the count stays 2 and EvenOdd keeps its first place.
  popups.CompleteTutorial(GameMode::EvenOdd);
  constexpr std::uint8_t Count = 2, UpperByteOfCount = 0, EvenOdd = 5, Killer = 1, NextTip = 4;
  popups.SetPauseIconId(NextTip);
  EXPECT_EQ(base::ReadFile(_file), createFile({Count, UpperByteOfCount, EvenOdd, Killer, NextTip}));
  EXPECT_TRUE(Load().IsTutorialCompleted(GameMode::Killer));
  EXPECT_FALSE(Load().IsTutorialCompleted(GameMode::Classic));
}

TEST_F(PopupsFileTest, OldPreferencesAreImported) {
  _preferences.entries["ClassicTutorialShown"] = 1;
  _store.SetValue("PauseOpenIconId", 300);
  EXPECT_TRUE(Load().IsTutorialCompleted(GameMode::Classic));
  // 300 does not fit into a byte, so 300 - 256 = 44 remains.
  EXPECT_EQ(Load().PauseIconId(), 300 % 256) << "the file stores a single byte";
}

TEST_F(PopupsFileTest, DamagedFileIsReplacedByTheOldPreferences) {
  // 15 bytes of header, 4 of size, 8 of schema and 4 of content: a two-byte count, one tutorial
  // and the tip.
  constexpr std::size_t SizeWithOneTutorial = 31;
  _preferences.entries["KillerTutorialShown"] = 1;
  ASSERT_TRUE(base::WriteFileSafely(_file, std::string_view("not a record")));
  EXPECT_TRUE(Load().IsTutorialCompleted(GameMode::Killer));
  EXPECT_EQ(base::ReadFile(_file)->size(), SizeWithOneTutorial);
}

}  // namespace
}  // namespace game
