// Tests that the game's text is complete in every language, uses the right fonts and fits into its layouts.
#include <gmock/gmock.h>

#include <pugixml.hpp>
#include <regex>
#include <set>
#include <sstream>

#include "base/terms/keys.h"
#include "base/vdr/vdr_packer.h"
#include "core/settings/project_settings.h"
#include "core/settings/settings_config.h"
#include "engine/canvas/canvas.h"
#include "engine/content/assets.h"
#include "engine/engine_types.h"
#include "engine/scene/layout.h"
#include "platform/ads/rewarded_settings.h"
#include "tests/support/game_test.h"
#include "tests/support/texts.h"
#include "ui/texts/arabic_fixer.h"
#include "ui/texts/arabic_shaping.h"
#include "ui/texts/day_text.h"
#include "ui/texts/localization_extension.h"
#include "ui/texts/short_number.h"

namespace ui {
namespace {

class TextsTest : public test::GameTest {
 protected:
  TextsTest() { _canvas.Add<engine::Canvas>(); }
  engine::Node& CreateNode(const char* layout) {
    return engine::CreateLayoutFromText(_engine, layout, "test", &_canvas);
  }

  // Shapes Arabic text as the game does.
  static std::string Shape(std::string_view text) {
    const bool keepsVowelMarks = false, usesHinduDigits = false;
    return ShapeArabic(text, keepsVowelMarks, usesHinduDigits);
  }
  void ExpectTextFor(std::string_view key) {
    if (key.empty()) return;
    EXPECT_NE(_texts.localization.GetValueByKey(key), "") << key;
  }

  test::Texts _texts{_engine};
  engine::Node& _canvas = _root.AddChild("canvas");
};

// Returns the tags and placeholders of a text. Their order is ignored, because it differs between languages.
// A repeated placeholder is only counted once, because a translation may use a pronoun instead.
std::multiset<std::string> FindMarks(const std::string& text) {
  static const std::regex MarkPattern(R"(<[/a-z#][^>]*>|\[/?c\d\]|\(N\)|\{\d[^}]*\})");
  std::multiset<std::string> marks;
  for (std::sregex_token_iterator mark(text.begin(), text.end(), MarkPattern), end; mark != end; ++mark)
    if (*mark->first != '{' || !marks.contains(*mark)) marks.insert(*mark);
  return marks;
}

// Returns the first closing tag that has no opening tag, or the last tag that isn't closed.
std::string FindUnbalancedTag(const std::string& text) {
  static const std::regex HintMarkPattern(R"(\[(/?c\d)\])");  // for example [c1] and [/c1]
  const std::string textWithTags = std::regex_replace(text, HintMarkPattern, "<$1>");
  static const std::regex TagPattern(R"(<(/?)(#|[a-z]+\d?)[^>]*>)");
  std::vector<std::string> openTags;
  for (std::sregex_iterator tag(textWithTags.begin(), textWithTags.end(), TagPattern), end; tag != end;
       ++tag) {
    const std::string slash = tag->str(1), tagName = tag->str(2);
    const std::string closingName = tagName == "#" ? "color" : tagName;  // <#FFD60A> is closed by </color>
    const bool isOpeningTag = slash.empty();
    if (isOpeningTag) {
      openTags.push_back(closingName);
      continue;
    }
    if (openTags.empty() || openTags.back() != closingName) return tag->str();
    openTags.pop_back();
  }
  return openTags.empty() ? "" : openTags.back();
}

class TranslationsTest : public TextsTest {
 protected:
  const std::vector<LocalizationTextFile>& _files = _texts.localization.Provider().Files().FilesList;
  const LocalizationData _english = _files.front().CreateData().value();
};

TEST_F(TranslationsTest, AreCompleteInEveryLanguage) {
  for (const LocalizationTextFile& file : _files) {
    const auto texts = file.CreateData();
    ASSERT_TRUE(texts);
    for (const auto& [key, text] : *texts)
      EXPECT_TRUE(_english.contains(key)) << file.File << " alone has " << key;
    for (const auto& [key, text] : _english)
      EXPECT_TRUE(texts->contains(key)) << file.File << " lacks " << key;
  }
}

TEST_F(TranslationsTest, HaveTheSameTagsAndPlaceholdersAsTheEnglishTexts) {
  for (const LocalizationTextFile& file : _files) {
    const LocalizationData texts = file.CreateData().value();
    for (const auto& [key, english] : _english) {
      const std::string& translation = texts.at(key);
      EXPECT_EQ(FindUnbalancedTag(translation), "") << file.File << ": " << key;
      EXPECT_EQ(FindMarks(translation), FindMarks(english)) << file.File << ": " << key;
    }
  }
}

// Replaces marks such as [c1] with tags, as the game does in hints before it shapes Arabic text.
std::string ReplaceHintMarksByTags(const std::string& text) {
  const std::string withOpeningTags = std::regex_replace(text, std::regex(R"(\[c\d\])"), "<#0052FA><b>");
  return std::regex_replace(withOpeningTags, std::regex(R"(\[/c\d\])"), "</b></color>");
}

TEST_F(TranslationsTest, KeepTheirTagsAndPlaceholdersWhenArabicIsShaped) {
  for (const LocalizationTextFile& file : _files) {
    if (!file.IsArabic) continue;
    const LocalizationData texts = file.CreateData().value();
    for (const auto& [key, text] : texts) {
      const std::string tagged = ReplaceHintMarksByTags(text);
      const std::string shaped = Shape(tagged);
      EXPECT_EQ(FixArabic(shaped), shaped) << key << " has a reversed tag or placeholder";
      EXPECT_EQ(FindMarks(shaped), FindMarks(tagged)) << key;
    }
  }
}

TEST_F(TextsTest, ExistForKeysInTheCode) {
  for (const auto& [type, item] : core::DefaultSettingsConfig().items) {
    ExpectTextFor(item.titleLocalizationKey);
    ExpectTextFor(item.descriptionLocalizationKey);
  }
  for (const std::string_view key : base::LocalizationConstants::PossibleMessageTextKeys) ExpectTextFor(key);
  const core::SudokuProjectSettings project;
  ExpectTextFor(project.AppNameKey);
  ExpectTextFor(project.aboutScreenAppNameKey);
}

TEST_F(TextsTest, ExistForAllRewards) {
  for (const char* name :
       {"config/rewarded", "config/rewarded_are_you_sure", "config/rewarded_new_wording"}) {
    const auto rewards = engine::LoadRecord<platform::RewardedManagerSettings>(_engine, name);
    for (const auto& item : rewards.Items) {
      ExpectTextFor(item.TitleKey);
      ExpectTextFor(item.DescriptionLocalizationKey);
      ExpectTextFor(item.ButtonOkKey);
      ExpectTextFor(item.ButtonCancelKey);
    }
  }
}

TEST_F(TextsTest, ExistForEveryDifficulty) {
  for (const base::LevelDifficulty difficulty : base::GetEnumValues<base::LevelDifficulty>()) {
    if (difficulty == base::LevelDifficulty::Undefined) continue;
    EXPECT_NE(_texts.localization.GetValueByKey(ToLocalizationKeyMenu(difficulty)), "");
    EXPECT_NE(GetWinScreenLocalizedDifficulty(_texts.localization, difficulty), "");
    EXPECT_NE(GetTrendLocalizedDifficulty(_texts.localization, difficulty), "");
    EXPECT_NE(GetResetStatisticDescription(_texts.localization, difficulty), "");
  }
}

TEST_F(TextsTest, FollowTheLanguage) {
  engine::Node& window = CreateNode(R"(
    <node size="300 200">
      <node name="title" anchors="top fill" size="0 30"><LocalizedText key="settings_title" style="title"/></node>
      <node name="level"><LocalizedText key="main_menu_level_number" style="value"/></node>
      <node name="time"><LocalizedText style="value" text="12:45"/></node>
    </node>)");
  const auto getText = [&](const char* name) { return window.Find(name)->Get<LocalizedText>()->GetText(); };
  const int level = 12;
  window.Find("level")->Get<LocalizedText>()->SetKey("main_menu_level_number", level);
  EXPECT_EQ(getText("title"), "Settings");
  EXPECT_EQ(getText("level"), "Level 12");
  _texts.localization.SetLanguage("ru");
  EXPECT_EQ(getText("title"), "Настройки");
  EXPECT_EQ(getText("level"), "Уровень 12");
  _texts.localization.SetLanguage("ar");
  EXPECT_EQ(getText("level"), "12 " + Shape("المستوى"));
  EXPECT_EQ(getText("time"), "12:45") << "a text without a key stays the same";
}

TEST_F(TextsTest, HaveTheFontOfTheirStyleAndLanguage) {
  auto& title =
      *CreateNode(R"(<node size="300 30"><LocalizedText key="settings_title" style="title"/></node>)")
           .Get<LocalizedText>();
  EXPECT_EQ(title.FontName(), "fonts/vollkorn-semibold");
  EXPECT_EQ(title.FontSize(), 22);
  _texts.localization.SetLanguage("ar");
  EXPECT_EQ(title.FontName(), "fonts/manrope-extrabold");

  title.SetFontStyle(ProjectFontStyle::HeadlineBold);
  title.SetKey("common_ok");
  _texts.localization.SetLanguage("en");
  EXPECT_EQ(title.GetText(), "OK");
  EXPECT_EQ(title.FontSize(), 19);
  title.SetKey("");
  EXPECT_EQ(title.GetText(), "");
}

TEST_F(TextsTest, WriteTheFirstDayOfAMonthByTheRulesOfTheLanguage) {
  const base::DateTime firstOfAugust(2026, 8, 1), secondOfAugust(2026, 8, 2);
  EXPECT_EQ(FormatDay(_texts.localization, firstOfAugust), "August 1");
  _texts.localization.SetLanguage("fr");
  EXPECT_EQ(FormatDay(_texts.localization, firstOfAugust), "1er\u00A0août");
  EXPECT_EQ(FormatDay(_texts.localization, secondOfAugust), "2\u00A0août");
}

TEST_F(TextsTest, ReportAnUnknownKeyOnceAndShowItOnlyInDebugBuilds) {
  _log.Expect("no text for no_such_key");
  engine::Node& node = CreateNode(R"(<node><LocalizedText key="no_such_key"/></node>)");
  _texts.localization.SetLanguage("de");
#ifdef NDEBUG
  EXPECT_EQ(node.Get<engine::Text>()->GetText(), "");
#else
  EXPECT_EQ(node.Get<engine::Text>()->GetText(), "no_such_key");
#endif
  EXPECT_EQ(_texts.localization.GetValueByKey("no_such_key"), "");
  EXPECT_EQ(std::ranges::count(_log.Entries(), "no text for no_such_key", &base::LogEntry::message), 1);
}

TEST_F(TextsTest, ShrinkByAtMost15PercentIfTheyDoNotFit) {
  engine::Node& node =
      CreateNode(R"(<node size="78 30"><LocalizedText key="common_cancel" style="button"/></node>)");
  const auto& text = *node.Get<LocalizedText>();
  const float styleSize = 19;
  EXPECT_EQ(text.FontSize(), styleSize);
  _texts.localization.SetLanguage("de");  // "Abbrechen"
  EXPECT_LT(text.FontSize(), styleSize);
  EXPECT_GE(text.FontSize(), styleSize * 0.85f);
  EXPECT_FALSE(text.Fits());
  node.SetSize({110, 30});
  engine::LayoutNow(node);
  EXPECT_TRUE(text.Fits());
  EXPECT_EQ(text.FontSize(), styleSize);
}

TEST_F(TextsTest, CanShrinkBeforeTheyNeedAnotherLine) {
  engine::Node& node = CreateNode(R"(<node><LocalizedText style="largeTitle" shrinksFirst="true"/></node>)");
  auto& text = *node.Get<LocalizedText>();
  text.SetText("Need a hint?");
  const float width = text.PreferredWidth(), lineHeight = text.PreferredHeight(width);
  node.SetSize({width * 0.9f, lineHeight});
  engine::LayoutNow(node);
  EXPECT_EQ(text.PreferredHeight(), lineHeight);
  EXPECT_TRUE(text.Fits());
  EXPECT_EQ(text.Lines().size(), 1);
  node.SetSize({width * 0.8f, lineHeight});
  EXPECT_GT(text.PreferredHeight(), lineHeight) << "the text would become too small";
}

// A fake source of font packages. The test decides when the download of a package ends.
class FakeFontPackages final : public IFontPackages {
 public:
  std::optional<base::Path> GetResourcePath(const std::string& resourceId) override {
    return resourceId == downloadedId ? std::optional(file) : std::nullopt;
  }
  void Download(const std::string& resourceId, std::function<void()> onDownloaded) override {
    requestedId = resourceId;
    reportDownload = std::move(onDownloaded);
  }
  base::Path file;
  std::string requestedId, downloadedId;
  std::function<void()> reportDownload;
};

class FontPackageTest : public TextsTest {
 protected:
  // Creates a package with Japanese fonts. It only contains the style "body".
  void CreateJapanesePackage() {
    const base::Path fontFile = _folder / "japanese.xml";
    ASSERT_TRUE(base::WriteFileSafely(
        fontFile,
        R"(<FontFile><font style="body" face="fonts/noto-japanese-regular" size="17"/></FontFile>)"));
    _packages.file = _folder / "japanese.vdr";
    const bool isCompressed = true;
    std::string error;
    ASSERT_TRUE(base::PackFiles({{"config/japanese.xml", fontFile}}, _packages.file, isCompressed, error))
        << error;
  }
  // Returns the name of the font for ordinary text, and whether it is from the package.
  std::string DescribeCurrentFont() const {
    // Unlike the built-in fonts, the package has no font for headlines.
    const bool isFromPackage = !_fonts.GetFont(ProjectFontStyle::HeadlineBold);
    const std::string font = _fonts.GetFont(ProjectFontStyle::BodyDefault)->Face.Name();
    return font + (isFromPackage ? " from the package" : "");
  }

  FakeFontPackages _packages;
  FontsController _fonts{_engine,
                         _texts.localization,
                         {{{"en de", "config/fonts/european", ""},
                           {"ja", "config/fonts/world", "japanese"},
                           {"ar", "config/fonts/world", ""}}},
                         &_packages};
  std::vector<std::string> _usedFonts;
  const base::Subscription _subscription =
      _fonts.FontsUpdated.Subscribe([this] { _usedFonts.push_back(DescribeCurrentFont()); });
};

TEST_F(FontPackageTest, IsRequestedWhileTheBuiltInFontsAreUsed) {
  CreateJapanesePackage();
  _fonts.Initialize();
  _texts.localization.SetLanguage("de");  // the same fonts, so the signal isn't raised
  _texts.localization.SetLanguage("ja");
  EXPECT_THAT(_usedFonts, testing::ElementsAre("fonts/manrope-medium", "fonts/manrope-medium"));
  EXPECT_EQ(_packages.requestedId, "japanese");
}

TEST_F(FontPackageTest, ReplacesTheBuiltInFontsOnceItIsDownloaded) {
  CreateJapanesePackage();
  _fonts.Initialize();
  _texts.localization.SetLanguage("ja");
  _usedFonts.clear();
  _packages.downloadedId = "japanese";
  _packages.reportDownload();
  _texts.localization.SetLanguage("ar");
  _packages.reportDownload();
  EXPECT_EQ(_usedFonts.size(), 2u) << "the download is ignored, because the language has changed";
  _texts.localization.SetLanguage("ja");
  EXPECT_THAT(_usedFonts,
              testing::ElementsAre("fonts/noto-japanese-regular from the package", "fonts/manrope-medium",
                                   "fonts/noto-japanese-regular from the package"));
}

// Loads each layout of the game separately and checks its text in all languages. Components that this test
// hasn't registered are removed, because only the size of the text matters.
class LayoutsTest : public TextsTest {
 protected:
  void RemoveUnknownComponentsFromLayouts() {
    for (const std::string& name : _engine.GetAssets().FindNames("layouts/")) {
      pugi::xml_document layout;
      layout.load_string(_engine.GetAssets().ReadText(name).value().c_str());
      RemoveUnknownComponents(layout.document_element());
      std::ostringstream simplifiedLayout;
      layout.save(simplifiedLayout);
      _engine.GetAssets().AddText(name, simplifiedLayout.str());
    }
  }
  void RemoveUnknownComponents(pugi::xml_node node) {
    std::vector<pugi::xml_node> unknownComponents;
    for (const pugi::xml_node child : node.children()) {
      const std::string_view name = child.name();
      if (name == "node" || name == "use")
        RemoveUnknownComponents(child);
      else if (!_engine.GetTypes().Find(name))
        unknownComponents.push_back(child);
    }
    for (const pugi::xml_node child : unknownComponents) node.remove_child(child);
  }
};

TEST_F(LayoutsTest, HaveRoomForTheirTextsInEveryLanguage) {
  RemoveUnknownComponentsFromLayouts();
  for (const std::string& name : _engine.GetAssets().FindNames("layouts/")) {
    engine::Node& layout = engine::CreateLayout(_engine, name, &_canvas);
    for (const std::string& language : _texts.localization.GetLanguagesListUnique()) {
      _texts.localization.SetLanguage(language);
      engine::LayoutNow(layout);
      for (const LocalizedText* text : layout.GetAllInChildren<LocalizedText>()) {
        if (text->Key().empty()) continue;
        ExpectTextFor(text->Key());
        const bool hasSize = text->node().Size().x > 0 && text->node().Size().y > 0;
        if (hasSize && !text->Fits())
          ADD_FAILURE() << name << " cuts " << text->node().Name() << ", '" << text->GetText() << "', "
                        << language;
      }
    }
    layout.Destroy();
  }
}

TEST_F(TextsTest, ShortenNumbersThatHaveTooManyDigits) {
  struct Case {
    std::int64_t number;
    int maxDigits;
    const char* withoutLanguage;
    const char* inEnglish;
  };
  const int ignoredLimit = 2;  // the smallest possible limit is 3
  const Case cases[] = {
      {999999, 6, "999999", "999,999"}, {1000000, 6, "1M", "1M"},
      {1234567, 6, "1.23M", "1.23M"},   {1234567, ignoredLimit, "1234567", "1,234,567"},
      {12345, 4, "12.35K", "12.35K"},   {2500000000, 9, "2.5B", "2.5B"},
  };
  const CultureNumberFormatter* noFormatter = nullptr;
  for (const auto& [number, maxDigits, withoutLanguage, inEnglish] : cases) {
    EXPECT_EQ(StringFormatUtils::GetShort(number, maxDigits, noFormatter), withoutLanguage);
    EXPECT_EQ(StringFormatUtils::GetShort(number, maxDigits, &_texts.localization.NumberFormatter()),
              inEnglish);
  }
}

}  // namespace
}  // namespace ui
