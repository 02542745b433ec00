// Lets the complete game open every pack that the build creates for the servers.
#include "base/vdr/vdr_content.h"
#include "base/vdr/vdr_package_parser.h"
#include "core/json/json_value.h"
#include "tests/support/folders.h"
#include "tests/support/scenario.h"
#include "tests/support/script.h"
#include "ui/packs/pack.h"
#include "ui/texts/localization_controller.h"

namespace ui {
namespace {

using ServedPacks = test::ScenarioTest;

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
    EXPECT_EQ(pack->AddColours(), pack->Has("themes/colours"));
    EXPECT_EQ(pack->AddSounds(), pack->Has("config/sounds"));
    EXPECT_EQ(pack->Windows() != nullptr, pack->Has("config/windows"));
    EXPECT_TRUE(pack->AreLayoutsValid());
    if (!pack->Has("texts/en")) continue;
    const std::vector<LocalizationTextFile> files = pack->Texts().value().FilesList;
    EXPECT_EQ(files.size(), LocalizationController::Instance()->Provider().Files().FilesList.size());
    for (const LocalizationTextFile& file : files)
      EXPECT_EQ(KeysOf(file), KeysOf(files.front())) << file.LanguageCode;
  }
}

// The JSON parser rejects documents with too many values. To keep all JSON files of the game far below this
// limit, the test parses ten copies of each file as one document.
TEST(ServedJson, MayGrowTenfold) {
  int texts = 0;
  const auto check = [&texts](std::string_view text) {
    if (!text.starts_with('{') && !text.starts_with('[')) return;
    ++texts;
    std::string all = "[";
    for (int i = 0; i < 10; ++i) all.append(i > 0 ? "," : "").append(text);
    EXPECT_TRUE(core::Json::Parse(all + "]")) << text.substr(0, 100);
  };
  const auto configuration = base::ReadText(test::CheckoutFolder() / "assets/config/native.json");
  check(test::ParseConfig(configuration.value()).ToText());
  for (const char* folder : {"served", "assets"})
    for (const auto& entry : std::filesystem::recursive_directory_iterator(base::ProgramFolder() / folder)) {
      base::VDRPackageParser package;
      if (!entry.is_regular_file() || !package.Initialize(entry.path())) continue;
      for (const auto& resource : package.FindContent().value_or(base::VdrContentData{}).resources)
        check(base::AsText(package.ResourceBytes(resource.name).value()));
    }
  EXPECT_GT(texts, 100);
}

}  // namespace
}  // namespace ui
