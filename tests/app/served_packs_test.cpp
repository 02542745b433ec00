// Checks that the complete game can open every pack that the build creates for the servers.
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

void ExpectTheSameTextsInAllLanguages(const Pack& pack) {
  const std::vector<LocalizationTextFile> textFiles = pack.Texts().value().FilesList;
  const std::size_t languageCount = LocalizationController::Instance()->Provider().Files().FilesList.size();
  EXPECT_EQ(textFiles.size(), languageCount);
  for (const LocalizationTextFile& file : textFiles)
    EXPECT_EQ(KeysOf(file), KeysOf(textFiles.front())) << file.LanguageCode;
}

TEST_F(ServedPacks, AreValidAndContainTheirTextsInAllLanguages) {
  Start();
  std::error_code ignoredError;  // the folder may be missing
  for (const auto& entry :
       std::filesystem::recursive_directory_iterator(base::ProgramFolder() / "served", ignoredError)) {
    if (entry.path().extension() != ".pack") continue;
    SCOPED_TRACE(entry.path());
    const auto pack = Pack::Mount(Engine(), entry.path());
    ASSERT_TRUE(pack);
    EXPECT_EQ(pack->AddColours(), pack->Has("themes/colours"));
    EXPECT_EQ(pack->AddSounds(), pack->Has("config/sounds"));
    EXPECT_EQ(pack->Windows() != nullptr, pack->Has("config/windows"));
    EXPECT_TRUE(pack->AreLayoutsValid());
    if (pack->Has("texts/en")) ExpectTheSameTextsInAllLanguages(*pack);
  }
}

// Calls `visit` with the content of each file in the packages that the build has created.
void ForEachPackagedFile(const std::function<void(std::string_view content)>& visit) {
  for (const char* folder : {"served", "assets"})
    for (const auto& entry : std::filesystem::recursive_directory_iterator(base::ProgramFolder() / folder)) {
      base::VDRPackageParser package;
      if (!entry.is_regular_file() || !package.Initialize(entry.path())) continue;
      for (const auto& resource : package.FindContent().value_or(base::VdrContentData{}).resources)
        visit(base::AsText(package.ResourceBytes(resource.name).value()));
    }
}

// The JSON parser rejects documents with too many values. To keep all JSON files of the game far below this
// limit, the test parses ten copies of each file as one document.
TEST(ServedJson, StaysFarBelowTheParserLimit) {
  int checkedDocuments = 0;
  const auto expectSpaceForTenCopies = [&](std::string_view text) {
    const bool isJson = text.starts_with('{') || text.starts_with('[');
    if (!isJson) return;
    ++checkedDocuments;
    std::string tenCopies = "[";
    for (int i = 0; i < 10; ++i) tenCopies.append(i > 0 ? "," : "").append(text);
    EXPECT_TRUE(core::Json::Parse(tenCopies + "]")) << text.substr(0, 100);
  };
  const auto configuration = base::ReadText(test::CheckoutFolder() / "assets/config/native.json");
  expectSpaceForTenCopies(test::ParseConfig(configuration.value()).ToText());
  ForEachPackagedFile(expectSpaceForTenCopies);
  EXPECT_GT(checkedDocuments, 100);
}

}  // namespace
}  // namespace ui
