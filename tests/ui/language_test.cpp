// Tests which language file is chosen, which texts are returned from it, and how numbers are formatted.
#include <gmock/gmock.h>

#include "platform/services/vard_utils.h"
#include "tests/support/game_test.h"
#include "tests/support/platform_test.h"
#include "tests/support/texts.h"
#include "ui/texts/localization_extension.h"

namespace ui {
namespace {

// Creates a language file. By default, its only text is its own name.
LocalizationTextFile CreateFile(std::string name, std::vector<LocalizationLanguage> languages,
                                bool isDefault = false, const std::string& texts = {}) {
  LocalizationTextFile file{.Languages = std::move(languages), .File = name, .IsDefault = isDefault};
  file.LanguageCode = file.Languages.front().ToString();
  file.Text = R"({"LocalizationList": [{"Key": "name", "Value": ")" + name + "\"}" +
              (texts.empty() ? "" : ", " + texts) + "]}";
  return file;
}

LocalizationTextFile CreateEnglishFile(const std::string& texts = {}) {
  const bool isDefault = true;
  return CreateFile("english", {{"en"}}, isDefault, texts);
}

class LanguageTest : public test::GameTest {
 protected:
  // Creates a localization controller that uses `files`, on a device that is set to `deviceLanguages`.
  LocalizationController& CreateLocalization(std::vector<LocalizationTextFile> files,
                                             std::vector<LocalizationLanguage> deviceLanguages = {{"en"}}) {
    _detector = std::make_unique<test::Languages>(std::move(deviceLanguages));
    _provider = std::make_unique<LocalizationTextFileProvider>(
        *_detector, LocalizationTextFiles{std::move(files)},
        CultureInfoConfig{{{"es de", {{SeparatorType::NumberGroupSeparator, "."}}},
                           {"de", {{SeparatorType::NumberDecimalSeparator, ","}}}}});
    _provider->Initialize();
    _localization = std::make_unique<LocalizationController>(*_provider);
    return *_localization;
  }

  const LocalizationTextFile _english = CreateEnglishFile();
  std::unique_ptr<test::Languages> _detector;
  std::unique_ptr<LocalizationTextFileProvider> _provider;
  std::unique_ptr<LocalizationController> _localization;
};

TEST_F(LanguageTest, StartsWithTheFileThatSuitsTheLanguagesOfTheDeviceBest) {
  struct Case {
    std::vector<LocalizationLanguage> deviceLanguages;
    std::vector<LocalizationTextFile> files;
    std::string chosenFile;
  };
  const Case cases[] = {
      {{{"fr", "ca"}, {"en", "us"}}, {_english, CreateFile("french", {{"fr"}})}, "french"},
      {{{"ZH", "TW", "Hant"}},
       {_english, CreateFile("script", {{"zh", "", "hant"}}), CreateFile("country", {{"zh", "tw"}})},
       "script"},
      {{{"pt", "br"}},
       {_english, CreateFile("language", {{"pt"}}), CreateFile("other country", {{"pt", "pt"}})},
       "language"},
      {{{"pt", "br"}},
       {_english, CreateFile("country", {{"es"}, {"pt", "br"}}), CreateFile("language", {{"pt"}})},
       "country"},
      {{{"es"}}, {_english, CreateFile("first", {{"es"}}), CreateFile("second", {{"es"}})}, "second"},
      {{{"xx"}}, {CreateFile("french", {{"fr"}}), _english}, "english"},
      {{}, {CreateFile("french", {{"fr"}}), _english}, "english"},
  };
  for (const auto& [deviceLanguages, files, chosenFile] : cases)
    EXPECT_EQ(CreateLocalization(files, deviceLanguages).GetValueByKey("name"), chosenFile);
}

TEST_F(LanguageTest, ReportsAnInvalidFileAndUsesTheNextLanguageOfTheDevice) {
  const std::vector<LocalizationLanguage> deviceLanguages{{"fr"}, {"de"}};
  const LocalizationTextFile frenchOfFrance = CreateFile("french", {{"fr", "fr"}});
  const LocalizationTextFile german = CreateFile("german", {{"de"}});
  LocalizationTextFile invalidFile = CreateFile("broken", {{"fr"}});
  for (const auto& [content, error] :
       {std::pair{"", "no such file"},
        {"{", "broken: "},
        {R"({"Texts": []})", "LocalizationList is missing"},
        {R"({"LocalizationList": [{"Key": "a", "Value": "1"}, {"Key": "a", "Value": "2"}]})",
         "duplicate key a"},
        {R"({"LocalizationList": [{"Value": "1"}]})", "a text has no key"}}) {
    invalidFile.Text = content;
    _log.Expect(error);
    const auto& localization =
        CreateLocalization({_english, frenchOfFrance, invalidFile, german}, deviceLanguages);
    EXPECT_EQ(localization.GetValueByKey("name"), "german");
  }
}

TEST_F(LanguageTest, UnderstandsLanguageCodesInDifferentSpellings) {
  const auto portuguese = CreateFile("portuguese", {{"pt"}});
  const auto brazilian = CreateFile("brazilian", {{"pt", "br"}});
  struct Case {
    const char* code;
    std::vector<LocalizationTextFile> files;
    const char* chosenFile;
  };
  for (const auto& [code, files, chosenFile] :
       {Case{"pt-BR", {_english, portuguese, brazilian}, "brazilian"},
        Case{"pt_BR_x", {_english, portuguese, brazilian}, "brazilian"},
        Case{"PT BR", {_english, portuguese}, "portuguese"},
        Case{"pt-PT", {_english, brazilian}, "brazilian"},
        Case{"zh", {CreateFile("french", {{"fr"}}), _english}, "english"}}) {
    auto& localization = CreateLocalization(files);
    int changes = 0;
    const auto subscription = localization.OnLanguageChange.Subscribe([&] { ++changes; });
    localization.SetLanguage(code);
    EXPECT_EQ(localization.GetValueByKey("name"), chosenFile) << code;
    EXPECT_EQ(changes, 1);
    const std::string currentLanguage = localization.GetActual();
    localization.SetLanguage(currentLanguage);
    localization.SetLanguage("");
    EXPECT_EQ(changes, 1) << "the language is still the same";
  }
}

class FeatureTextsTest : public LanguageTest {
 protected:
  static std::string CupText(const std::string& value) {
    return R"({"Key": "cup", "Value": ")" + value + "\"}";
  }
  static LocalizationTextFile CreateDefaultFile(const std::string& name, const std::string& texts = {}) {
    const bool isDefault = true;
    return CreateFile(name, {{"en"}}, isDefault, texts);
  }
  // Adds texts for a feature under the given name. Returns false if they are rejected, for example because
  // the feature already has texts with this name.
  bool AddTexts(const std::string& feature, const std::string& name, int priority,
                std::vector<LocalizationTextFile> files) {
    auto provider = std::make_unique<AdditionalLocalizationTextFileProvider>(
        feature, name, LocalizationTextFiles{std::move(files)}, priority);
    return _texts.TryAddAdditionalProvider(std::move(provider));
  }
  void AddTextsOfRace() {
    EXPECT_TRUE(AddTexts("race", "banner", 0, {CreateDefaultFile("banner", CupText("small"))}));
    const bool isDefault = false;
    EXPECT_TRUE(AddTexts("race", "main", 5,
                         {CreateDefaultFile("main", CupText("large")),
                          CreateFile("haupt", {{"de"}}, isDefault, CupText("groß"))}));
  }

  LocalizationController& _texts = CreateLocalization({_english, CreateFile("german", {{"de"}})});
};

TEST_F(FeatureTextsTest, RejectsARepeatedNameAndAnEmptyProvider) {
  AddTextsOfRace();
  EXPECT_FALSE(AddTexts("race", "banner", 9, {CreateDefaultFile("again")}));
  EXPECT_FALSE(AddTexts("race", "empty", 9, {}));
}

TEST_F(FeatureTextsTest, AFeatureCanPreferItsOwnTexts) {
  AddTextsOfRace();
  const bool canUseTextsOfGame = true;
  EXPECT_EQ(_texts.GetValueByKey("name", "race", canUseTextsOfGame), "banner")
      << "the race has its own text, so the game's text isn't used";
  EXPECT_EQ(_texts.GetValueByKey("cup", "race", canUseTextsOfGame), "small")
      << "of the race's two texts, the one that was added first";
  const std::string_view featureWithoutTexts = "quest", textOfGame = "english";
  EXPECT_EQ(_texts.GetValueByKey("name", featureWithoutTexts, canUseTextsOfGame), textOfGame);
  EXPECT_EQ(_texts.GetValueByKey("name", featureWithoutTexts, !canUseTextsOfGame), "");
}

TEST_F(FeatureTextsTest, TheGameUsesTextsOfFeaturesOnlyIfItHasNone) {
  AddTextsOfRace();
  const bool canUseTextsOfFeatures = true;
  EXPECT_EQ(_texts.GetValueByKey("name", canUseTextsOfFeatures), "english");
  EXPECT_EQ(_texts.GetValueByKey("cup", canUseTextsOfFeatures), "large") << "the highest priority";
  EXPECT_EQ(_texts.GetValueByKey("cup", !canUseTextsOfFeatures), "");
}

TEST_F(FeatureTextsTest, AFeatureUsesItsDefaultFileIfALanguageIsMissing) {
  AddTextsOfRace();
  _texts.SetLanguage("de");
  EXPECT_EQ(_texts.GetValueByKey("cup"), "groß");
  const bool canUseTextsOfGame = false;
  EXPECT_EQ(_texts.GetValueByKey("name", "race", canUseTextsOfGame), "banner");
}

TEST_F(FeatureTextsTest, TextsCanBeRemoved) {
  AddTextsOfRace();
  EXPECT_TRUE(_texts.TryRemoveProvider("race", "main"));
  EXPECT_FALSE(_texts.TryRemoveProvider("race", "main"));
  EXPECT_EQ(_texts.GetValueByKey("cup"), "small");
  EXPECT_TRUE(_texts.TryRemoveProvider("race"));
  EXPECT_FALSE(_texts.HasProvider("race"));
}

TEST_F(LanguageTest, FormatsNumbersWithTheSeparatorsOfTheLanguage) {
  auto& localization =
      CreateLocalization({_english, CreateFile("german", {{"de"}}), CreateFile("spanish", {{"es"}})});
  const CultureNumberFormatter& numbers = localization.NumberFormatter();
  struct Case {
    const char *language, *integer, *decimal;
  };
  const Case english{"en", "1,234,567", "-1,234.5"}, german{"de", "1.234.567", "-1.234,5"};
  const Case onlyGroupSeparatorIsConfigured{"es", "1.234.567", "-1.234.5"};
  for (const auto& [language, integer, decimal] :
       {english, german, onlyGroupSeparatorIsConfigured, english}) {
    localization.SetLanguage(language);
    EXPECT_EQ(numbers.FormatNumber(1234567, "N0"), integer);
    EXPECT_EQ(numbers.FormatNumber(-1234.5, "#,0.#"), decimal);
  }
}

TEST_F(LanguageTest, FormatsFractionsWithTwoDecimalsAndTruncatesTheOthers) {
  auto& localization =
      CreateLocalization({CreateEnglishFile(R"({"Key": "fractional_separator", "Value": ","})")});
  for (const auto& [number, text] : {std::pair{12.5f, "12,50"}, {3.0f, "3,00"}, {0.07f, "0,07"}})
    EXPECT_EQ(GetFloatLocalization(localization, number), text);
  for (const auto& [number, text] : {std::pair{1.29f, "1,28"}, {2.35f, "2,34"}})
    EXPECT_EQ(GetFloatLocalization(localization, number), text) << "floats can't store this number exactly";
}

TEST_F(LanguageTest, ColoursTheBoldPartOfATrend) {
  auto& localization =
      CreateLocalization({CreateEnglishFile(R"({"Key": "trend", "Value": "Faster than <b>78%</b>"})")});
  EXPECT_EQ(GetTrendDescription(localization, "trend"), "Faster than <#FFD60A>78%</color>");
}

TEST(LocalizationKeys, IncludeTheNameOfTheDifficulty) {
  EXPECT_EQ(ToLocalizationKeyWinScreen(base::LevelDifficulty::Extreme), "win_screen_difficulty_extreme");
}

using LanguageDetectorTest = test::PlatformTest;

TEST_F(LanguageDetectorTest, ReadsTheLanguagesOfTheDevice) {
  auto& utils = Bind(std::make_unique<platform::VardUtils>());
  _native.Script().Languages = {"pt_BR", "zh_TW_Hant", "en"};
  const LanguageDetector detector(utils);
  using testing::ElementsAre;
  EXPECT_THAT(detector.GetLocalizationCodes(), ElementsAre("pt_BR", "pt", "zh_Hant", "zh_TW", "zh", "en"));
  EXPECT_THAT(detector.GetLanguages(),
              ElementsAre(LocalizationLanguage{"pt", "br"}, LocalizationLanguage{"zh", "tw", "hant"},
                          LocalizationLanguage{"en"}));
}

}  // namespace
}  // namespace ui
