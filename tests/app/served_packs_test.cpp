// Every pack that the build makes for the servers, mounted in the whole game.
#include "tests/support/programs_folder.h"
#include "tests/support/story.h"
#include "ui/packs/pack.h"
#include "ui/texts/localization_controller.h"

namespace ui {
namespace {

using ServedPacks = test::StoryTest;

std::vector<std::string> KeysOf(const LocalizationTextFile& file) {
  std::vector<std::string> keys;
  for (const auto& [key, text] : file.CreateData().value_or(LocalizationData{})) keys.push_back(key);
  return keys;
}

TEST_F(ServedPacks, AreSoundAndSpeakEveryLanguage) {
  Start();
  std::error_code noFolder;
  for (const auto& entry :
       std::filesystem::recursive_directory_iterator(base::ProgramFolder() / "served", noFolder)) {
    if (entry.path().extension() != ".pack") continue;
    SCOPED_TRACE(entry.path());
    const auto pack = Pack::Mount(Engine(), entry.path());
    ASSERT_TRUE(pack);
    EXPECT_EQ(pack->BringColours(), pack->Has("themes/colours"));
    EXPECT_EQ(pack->BringSounds(), pack->Has("config/sounds"));
    EXPECT_EQ(pack->Windows() != nullptr, pack->Has("config/windows"));
    EXPECT_TRUE(pack->AreLayoutsSound());
    if (!pack->Has("texts/en")) continue;
    const std::vector<LocalizationTextFile> files = pack->Texts().value().FilesList;
    EXPECT_EQ(files.size(), LocalizationController::Instance()->Provider().Files().FilesList.size());
    for (const LocalizationTextFile& file : files)
      EXPECT_EQ(KeysOf(file), KeysOf(files.front())) << file.LanguageCode;
  }
}

}  // namespace
}  // namespace ui
