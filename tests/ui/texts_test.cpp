// Tests that the game's texts are complete in every language, have the right fonts and fit into their
// layouts.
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
  engine::Node& Show(const char* layout) {
    return engine::CreateLayoutFromText(_engine, layout, "test", &_canvas);
  }

  test::Texts _texts{_engine};
  engine::Node& _canvas = _root.AddChild("canvas");
};

// Returns the tags and placeholders of a text. Their order is ignored, because it differs between languages.
// A repeated placeholder is only counted once, because a translation may use a pronoun instead.
std::multiset<std::string> MarksOf(const std::string& text) {
  static const std::regex Mark(R"(<[/a-z#][^>]*>|\[/?c\d\]|\(N\)|\{\d[^}]*\})");
  std::multiset<std::string> marks;
  for (std::sregex_token_iterator mark(text.begin(), text.end(), Mark), end; mark != end; ++mark)
    if (*mark->first != '{' || !marks.contains(*mark)) marks.insert(*mark);
  return marks;
}

// Returns the first closing tag that has no opening tag, or the last tag that isn't closed.
std::string FindUnbalanced(const std::string& text) {
  static const std::regex Tag(R"(<(/?)(#|[a-z]+)[^>]*>|\[(/?)(c\d)\])");
  std::vector<std::string> open;
  for (std::sregex_iterator tag(text.begin(), text.end(), Tag); tag != std::sregex_iterator(); ++tag) {
    const std::string name = (*tag)[2] == "#" ? "color" : (*tag)[2].str() + (*tag)[4].str();
    if ((*tag)[1].length() + (*tag)[3].length() == 0) {
      open.push_back(name);
    } else {
      if (open.empty() || open.back() != name) return tag->str();
      open.pop_back();
    }
  }
  return open.empty() ? "" : open.back();
}

TEST_F(TextsTest, AreCompleteInEveryLanguage) {
  const LocalizationTextFiles& files = _texts.localization.Provider().Files();
  const LocalizationData english = files.FilesList.front().CreateData().value();
  for (const LocalizationTextFile& file : files.FilesList) {
    const auto texts = file.CreateData();
    ASSERT_TRUE(texts);
    for (const auto& [key, text] : *texts)
      EXPECT_TRUE(english.contains(key)) << file.File << " alone has " << key;
    for (const auto& [key, text] : english) {
      const auto translated = texts->find(key);
      if (translated == texts->end()) {
        ADD_FAILURE() << file.File << " lacks " << key;
        continue;
      }
      EXPECT_EQ(FindUnbalanced(translated->second), "") << file.File << ": " << key;
      EXPECT_EQ(MarksOf(translated->second), MarksOf(text)) << file.File << ": " << key;
      if (!file.IsArabic) continue;
      // In hints, marks such as [c1] are replaced by tags before the text is shaped.
      const std::string opened =
          std::regex_replace(translated->second, std::regex(R"(\[c\d\])"), "<#0052FA><b>");
      const std::string tagged = std::regex_replace(opened, std::regex(R"(\[/c\d\])"), "</b></color>");
      const std::string shaped = ShapeArabic(tagged, false, false);
      EXPECT_EQ(FixArabic(shaped), shaped) << key;
      EXPECT_EQ(MarksOf(shaped), MarksOf(tagged)) << key;
    }
  }
}

TEST_F(TextsTest, ExistForTheKeysThatCodeAndSettingsName) {
  std::vector<std::string> keys;
  const auto add = [&](std::string_view key) {
    if (!key.empty()) keys.emplace_back(key);
  };
  for (const auto& [type, item] : core::DefaultSettingsConfig().items) {
    add(item.titleLocalizationKey);
    add(item.descriptionLocalizationKey);
  }
  for (const std::string_view key : base::LocalizationConstants::PossibleMessageTextKeys) add(key);
  for (const char* name : {"config/rewarded", "config/rewarded_are_you_sure", "config/rewarded_new_wording"})
    for (const auto& item : engine::LoadRecord<platform::RewardedManagerSettings>(_engine, name).Items)
      for (const auto& key :
           {item.TitleKey, item.DescriptionLocalizationKey, item.ButtonOkKey, item.ButtonCancelKey})
        add(key);
  const core::SudokuProjectSettings project;
  add(project.AppNameKey);
  add(project.aboutScreenAppNameKey);
  for (const std::string& key : keys) EXPECT_NE(_texts.localization.GetValueByKey(key), "") << key;
  for (const base::LevelDifficulty difficulty : base::GetEnumValues<base::LevelDifficulty>()) {
    if (difficulty == base::LevelDifficulty::Undefined) continue;
    EXPECT_NE(_texts.localization.GetValueByKey(ToLocalizationKeyMenu(difficulty)), "");
    EXPECT_NE(GetWinScreenLocalizedDifficulty(_texts.localization, difficulty), "");
    EXPECT_NE(GetTrendLocalizedDifficulty(_texts.localization, difficulty), "");
    EXPECT_NE(GetResetStatisticDescription(_texts.localization, difficulty), "");
  }
}

TEST_F(TextsTest, FollowTheLanguage) {
  engine::Node& window = Show(R"(
    <node size="300 200">
      <node name="title" anchors="top fill" size="0 30"><LocalizedText key="settings_title" style="title"/></node>
      <node name="level"><LocalizedText key="main_menu_level_number" style="value"/></node>
      <node name="time"><LocalizedText style="value" text="12:45"/></node>
    </node>)");
  const auto read = [&](const char* name) { return window.Find(name)->Get<LocalizedText>()->GetText(); };
  auto& title = *window.Find("title")->Get<LocalizedText>();
  window.Find("level")->Get<LocalizedText>()->SetKey("main_menu_level_number", 12);
  EXPECT_EQ(read("title"), "Settings");
  EXPECT_EQ(read("level"), "Level 12");
  EXPECT_EQ(title.FontName(), "fonts/vollkorn-semibold");
  EXPECT_EQ(title.FontSize(), 22);

  _texts.localization.SetLanguage("ru");
  EXPECT_EQ(read("title"), "Настройки");
  EXPECT_EQ(read("level"), "Уровень 12");
  _texts.localization.SetLanguage("ar");
  EXPECT_EQ(read("level"), "12 " + ShapeArabic("المستوى", false, false));
  EXPECT_EQ(read("time"), "12:45");
  EXPECT_EQ(title.FontName(), "fonts/manrope-extrabold");

  title.SetFontStyle(ProjectFontStyle::HeadlineBold);
  title.SetKey("common_ok");
  _texts.localization.SetLanguage("en");
  EXPECT_EQ(read("title"), "OK");
  EXPECT_EQ(title.FontSize(), 19);
  title.SetKey("");
  EXPECT_EQ(read("title"), "");
}

TEST_F(TextsTest, WriteTheFirstOfAMonthAsTheirLanguageDoes) {
  const base::DateTime first(2026, 8, 1), second(2026, 8, 2);
  EXPECT_EQ(FormatDay(_texts.localization, first), "August 1");
  _texts.localization.SetLanguage("fr");
  EXPECT_EQ(FormatDay(_texts.localization, first), "1er\u00A0août");
  EXPECT_EQ(FormatDay(_texts.localization, second), "2\u00A0août");
}

TEST_F(TextsTest, ShowAndReportAnUnknownKeyOnce) {
  _log.Expect("no text for no_such_key");
  engine::Node& node = Show(R"(<node><LocalizedText key="no_such_key"/></node>)");
  _texts.localization.SetLanguage("de");
#ifdef NDEBUG
  EXPECT_EQ(node.Get<engine::Text>()->GetText(), "");
#else
  EXPECT_EQ(node.Get<engine::Text>()->GetText(), "no_such_key");
#endif
  EXPECT_EQ(_texts.localization.GetValueByKey("no_such_key"), "");
  EXPECT_EQ(std::ranges::count(_log.Entries(), "no text for no_such_key", &base::LogEntry::message), 1);
}

TEST_F(TextsTest, WrapThenShrinkToFit) {
  engine::Node& node =
      Show(R"(<node size="78 30"><LocalizedText key="common_cancel" style="button"/></node>)");
  const auto& text = *node.Get<LocalizedText>();
  EXPECT_EQ(text.FontSize(), 19);
  _texts.localization.SetLanguage("de");  // "Abbrechen"
  EXPECT_LT(text.FontSize(), 19);
  EXPECT_GE(text.FontSize(), 19 * 0.85f);
  EXPECT_FALSE(text.Fits());
  node.SetSize({110, 30});
  engine::LayoutNow(node);
  EXPECT_TRUE(text.Fits());
  EXPECT_EQ(text.FontSize(), 19);
}

// A fake source of font packages. The test decides when a package arrives.
class Shop final : public IFontPackages {
 public:
  std::optional<base::Path> GetResourcePath(const std::string& resourceId) override {
    return resourceId == delivered ? std::optional(package) : std::nullopt;
  }
  void Download(const std::string& resourceId, std::function<void()> whenDone) override {
    ordered = resourceId;
    arrive = std::move(whenDone);
  }
  base::Path package;
  std::string ordered, delivered;
  std::function<void()> arrive;
};

TEST_F(TextsTest, HaveTypefacesFromPackagesWhenTheyArrive) {
  const base::Path file = _folder / "japanese.xml";
  ASSERT_TRUE(base::WriteFileSafely(
      file, R"(<FontFile><font style="body" face="fonts/noto-japanese-regular" size="17"/></FontFile>)"));
  Shop shop;
  shop.package = _folder / "japanese.vdr";
  std::string message;
  ASSERT_TRUE(base::PackFiles({{"config/japanese.xml", file}}, shop.package, true, message)) << message;

  FontsController fonts(_engine, _texts.localization,
                        {{{"en de", "config/fonts/european", ""},
                          {"ja", "config/fonts/world", "japanese"},
                          {"ar", "config/fonts/world", ""}}},
                        &shop);
  std::string seen;
  const auto onUpdate = fonts.FontsUpdated.Subscribe([&] {
    const StyledFont* body = fonts.GetFont(ProjectFontStyle::BodyDefault);
    seen += body->Face.Name() + (fonts.GetFont(ProjectFontStyle::HeadlineBold) ? " " : "! ");
  });
  fonts.Initialize();
  _texts.localization.SetLanguage("de");  // the same fonts, so the signal isn't raised
  _texts.localization.SetLanguage("ja");
  EXPECT_EQ(seen, "fonts/manrope-medium fonts/manrope-medium ");
  EXPECT_EQ(shop.ordered, "japanese");

  seen.clear();
  shop.delivered = "japanese";
  shop.arrive();
  _texts.localization.SetLanguage("ar");
  shop.arrive();  // too late: the language has changed
  _texts.localization.SetLanguage("ja");
  EXPECT_EQ(seen, "fonts/noto-japanese-regular! fonts/manrope-medium fonts/noto-japanese-regular! ");
}

// Loads each layout of the game separately and checks its texts in all languages. Components of higher
// modules are removed, because only the size of the texts matters.
class LayoutsTest : public TextsTest {
 protected:
  void PrepareLayouts() {
    for (const std::string& name : _engine.GetAssets().FindNames("layouts/")) {
      pugi::xml_document file;
      file.load_string(_engine.GetAssets().ReadText(name).value().c_str());
      LeaveOutUnknown(file.document_element());
      std::ostringstream text;
      file.save(text);
      _engine.GetAssets().AddText(name, text.str());
    }
  }
  void LeaveOutUnknown(pugi::xml_node node) {
    std::vector<pugi::xml_node> unknown;
    for (const pugi::xml_node child : node.children()) {
      const std::string_view name = child.name();
      if (name == "node" || name == "use")
        LeaveOutUnknown(child);
      else if (!_engine.GetTypes().Find(name))
        unknown.push_back(child);
    }
    for (const pugi::xml_node child : unknown) node.remove_child(child);
  }
};

TEST_F(LayoutsTest, HaveRoomForTheirTextsInEveryLanguage) {
  PrepareLayouts();
  for (const std::string& name : _engine.GetAssets().FindNames("layouts/")) {
    engine::Node& layout = engine::CreateLayout(_engine, name, &_canvas);
    for (const std::string& code : _texts.localization.GetLanguagesListUnique()) {
      _texts.localization.SetLanguage(code);
      engine::LayoutNow(layout);
      for (const LocalizedText* text : layout.GetAllInChildren<LocalizedText>()) {
        // An inactive node hasn't requested its text yet. If the text is missing, this call logs a warning,
        // which fails the test.
        if (!text->Key().empty()) _texts.localization.GetValueByKey(text->Key());
        const bool hasPlace = text->node().Size().x > 0 && text->node().Size().y > 0;
        if (!text->Key().empty() && hasPlace && !text->Fits())
          ADD_FAILURE() << name << " cuts " << text->node().Name() << ", '" << text->GetText() << "', "
                        << code;
      }
    }
    layout.Destroy();
  }
}

TEST_F(TextsTest, ShortensNumbersThatDoNotFit) {
  struct {
    std::int64_t number;
    int limit;
    const char *plain, *english;
  } const cases[] = {
      {999999, 6, "999999", "999,999"},     {1000000, 6, "1M", "1M"},       {1234567, 6, "1.23M", "1.23M"},
      {1234567, 2, "1234567", "1,234,567"}, {12345, 4, "12.35K", "12.35K"}, {2500000000, 9, "2.5B", "2.5B"},
  };
  for (const auto& [number, limit, plain, english] : cases) {
    EXPECT_EQ(StringFormatUtils::GetShort(number, limit, nullptr), plain);
    EXPECT_EQ(StringFormatUtils::GetShort(number, limit, &_texts.localization.NumberFormatter()), english);
  }
}

}  // namespace
}  // namespace ui
