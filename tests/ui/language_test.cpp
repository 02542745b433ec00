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
LocalizationTextFile File(std::string name, std::vector<LocalizationLanguage> languages,
                          bool isDefault = false, const std::string& texts = {}) {
  LocalizationTextFile file{.Languages = std::move(languages), .File = name, .IsDefault = isDefault};
  file.LanguageCode = file.Languages.front().ToString();
  file.Text = R"({"LocalizationList": [{"Key": "name", "Value": ")" + name + "\"}" +
              (texts.empty() ? "" : ", " + texts) + "]}";
  return file;
}

class LanguageTest : public test::GameTest {
 protected:
  // Creates a localization controller with the language files `files`, on a device with the languages
  // `device`.
  LocalizationController& Start(std::vector<LocalizationTextFile> files,
                                std::vector<LocalizationLanguage> device = {{"en"}}) {
    _detector = std::make_unique<test::Languages>(std::move(device));
    _provider = std::make_unique<LocalizationTextFileProvider>(
        *_detector, LocalizationTextFiles{std::move(files)},
        CultureInfoConfig{{{"es de", {{SeparatorType::NumberGroupSeparator, "."}}},
                           {"de", {{SeparatorType::NumberDecimalSeparator, ","}}}}});
    _provider->Initialize();
    _localization = std::make_unique<LocalizationController>(*_provider);
    return *_localization;
  }

  std::unique_ptr<test::Languages> _detector;
  std::unique_ptr<LocalizationTextFileProvider> _provider;
  std::unique_ptr<LocalizationController> _localization;
};

TEST_F(LanguageTest, StartsInTheLanguageThatThePlayerWantsMost) {
  const auto english = File("english", {{"en"}}, true);
  struct Case {
    std::vector<LocalizationLanguage> device;
    std::vector<LocalizationTextFile> files;
    std::string chosen;
  };
  const Case cases[] = {
      {{{"fr", "ca"}, {"en", "us"}}, {english, File("french", {{"fr"}})}, "french"},
      {{{"ZH", "TW", "Hant"}},
       {english, File("script", {{"zh", "", "hant"}}), File("country", {{"zh", "tw"}})},
       "script"},
      {{{"pt", "br"}}, {english, File("bare", {{"pt"}}), File("other country", {{"pt", "pt"}})}, "bare"},
      {{{"pt", "br"}}, {english, File("country", {{"es"}, {"pt", "br"}}), File("bare", {{"pt"}})}, "country"},
      {{{"es"}}, {english, File("first", {{"es"}}), File("second", {{"es"}})}, "second"},
      {{{"xx"}}, {File("french", {{"fr"}}), english}, "english"},
      {{}, {File("french", {{"fr"}}), english}, "english"},
  };
  for (const Case& each : cases) EXPECT_EQ(Start(each.files, each.device).GetValueByKey("name"), each.chosen);
}

TEST_F(LanguageTest, ReportsAnUnreadableFileAndTriesTheNextLanguage) {
  const auto english = File("english", {{"en"}}, true);
  auto broken = File("broken", {{"fr"}});
  for (const auto& [text, reason] :
       {std::pair{"", "no such file"},
        {"{", "broken: "},
        {R"({"Texts": []})", "LocalizationList is missing"},
        {R"({"LocalizationList": [{"Key": "a", "Value": "1"}, {"Key": "a", "Value": "2"}]})",
         "duplicate key a"},
        {R"({"LocalizationList": [{"Value": "1"}]})", "a text has no key"}}) {
    broken.Text = text;
    _log.Expect(reason);
    const auto& localization =
        Start({english, File("french", {{"fr", "fr"}}), broken, File("german", {{"de"}})}, {{"fr"}, {"de"}});
    EXPECT_EQ(localization.GetValueByKey("name"), "german");
  }
}

TEST_F(LanguageTest, SwitchesByCodesInAnySpelling) {
  const auto english = File("english", {{"en"}}, true);
  const auto portuguese = File("portuguese", {{"pt"}});
  const auto brazilian = File("brazilian", {{"pt", "br"}});
  for (const auto& [code, files, chosen] :
       {std::tuple{"pt-BR", std::vector{english, portuguese, brazilian}, "brazilian"},
        {"pt_BR_x", std::vector{english, portuguese, brazilian}, "brazilian"},
        {"PT BR", std::vector{english, portuguese}, "portuguese"},
        {"pt-PT", std::vector{english, brazilian}, "brazilian"},
        {"zh", std::vector{File("french", {{"fr"}}), english}, "english"}}) {
    auto& localization = Start(files, {{"en"}});
    int changes = 0;
    const auto onChange = localization.OnLanguageChange.Subscribe([&] { ++changes; });
    localization.SetLanguage(code);
    EXPECT_EQ(localization.GetValueByKey("name"), chosen) << code;
    EXPECT_EQ(changes, 1);  // even if another language had to be chosen
    localization.SetLanguage(localization.GetActual());
    localization.SetLanguage("");
    EXPECT_EQ(changes, 1);
  }
}

TEST_F(LanguageTest, AsksFeaturesAfterOrBeforeTheGame) {
  auto& localization = Start({File("english", {{"en"}}, true), File("german", {{"de"}})});
  const auto add = [&](const std::string& type, const std::string& name, int priority,
                       std::vector<LocalizationTextFile> files) {
    auto provider = std::make_unique<AdditionalLocalizationTextFileProvider>(
        type, name, LocalizationTextFiles{std::move(files)}, priority);
    provider->Initialize(localization.GetActual());
    return localization.TryAddAdditionalProvider(std::move(provider));
  };
  const auto cup = [](const std::string& value) { return R"({"Key": "cup", "Value": ")" + value + "\"}"; };
  EXPECT_TRUE(add("race", "banner", 0, {File("banner", {{"en"}}, true, cup("small"))}));
  EXPECT_TRUE(add("race", "main", 5,
                  {File("main", {{"en"}}, true, cup("large")), File("haupt", {{"de"}}, false, cup("groß"))}));
  EXPECT_FALSE(add("race", "banner", 9, {File("again", {{"en"}}, true)}));
  EXPECT_FALSE(add("race", "empty", 9, {}));

  EXPECT_EQ(localization.GetValueByKey("name"), "english");
  EXPECT_EQ(localization.GetValueByKey("name", "race", true), "banner");
  EXPECT_EQ(localization.GetValueByKey("name", "quest", true), "english");
  EXPECT_EQ(localization.GetValueByKey("name", "quest", false), "");
  EXPECT_EQ(localization.GetValueByKey("cup"), "large");  // from the provider with the highest priority
  // The provider that was added first is used.
  EXPECT_EQ(localization.GetValueByKey("cup", "race", true), "small");
  EXPECT_EQ(localization.GetValueByKey("cup", false), "");

  localization.SetLanguage("de");
  EXPECT_EQ(localization.GetValueByKey("cup"), "groß");
  // The first provider has no German texts, so its default language is used.
  EXPECT_EQ(localization.GetValueByKey("name", "race", false), "banner");

  EXPECT_TRUE(localization.TryRemoveProvider("race", "main"));
  EXPECT_FALSE(localization.TryRemoveProvider("race", "main"));
  EXPECT_EQ(localization.GetValueByKey("cup"), "small");
  EXPECT_TRUE(localization.TryRemoveProvider("race"));
  EXPECT_FALSE(localization.HasProvider("race"));
}

TEST_F(LanguageTest, WritesNumbersWithTheSeparatorsOfTheLanguage) {
  auto& localization =
      Start({File("english", {{"en"}}, true), File("german", {{"de"}}), File("spanish", {{"es"}})});
  const CultureNumberFormatter& numbers = localization.NumberFormatter();
  for (const auto& [language, whole, broken] :
       {std::tuple{"en", "1,234,567", "-1,234.5"},
        {"de", "1.234.567", "-1.234,5"},
        {"es", "1.234.567", "-1.234.5"},  // only the group separator is configured for Spanish
        {"en", "1,234,567", "-1,234.5"}}) {
    localization.SetLanguage(language);
    EXPECT_EQ(numbers.FormatNumber(1234567, "N0"), whole);
    EXPECT_EQ(numbers.FormatNumber(-1234.5, "#,0.#"), broken);
  }
}

TEST_F(LanguageTest, WritesTextsOfSeveralScreens) {
  auto& localization = Start({File("english", {{"en"}}, true,
                                   R"({"Key": "fractional_separator", "Value": ","},
                                      {"Key": "trend", "Value": "Faster than <b>78%</b>"})")});
  for (const auto& [value, text] :
       {std::pair{12.5f, "12,50"}, {3.0f, "3,00"}, {1.29f, "1,28"}, {2.35f, "2,34"}, {0.07f, "0,07"}})
    EXPECT_EQ(GetFloatLocalization(localization, value), text);
  EXPECT_EQ(GetTrendDescription(localization, "trend"), "Faster than <#FFD60A>78%</color>");
  EXPECT_EQ(ToLocalizationKeyWinScreen(base::LevelDifficulty::Extreme), "win_screen_difficulty_extreme");
}

using LanguageDetectorTest = test::PlatformTest;

TEST_F(LanguageDetectorTest, AsksTheDevice) {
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
