// Feeds malformed layouts, packs, texts and fonts to the code that reads them. Also shows all of them except
// the fonts for one frame.
#include "engine/text/text.h"
#include "fuzz/frame/fuzzed_screen.h"
#include "fuzz/frame/media_seeds.h"
#include "ui/packs/pack.h"

namespace fuzz {

namespace {
// A valid layout for the fuzzer to mutate. It puts many kinds of syntax into one text (named and
// numeric anchors, a rotated and scaled node, a nested layout with an override for its label), so
// that small changes already reach different branches of the parser.
constexpr const char* LayoutSeed = R"(<node name="card" size="300 200" anchors="top fill" pivot="0.5 1">
  <Image radius="18" color="@Settings_HeaderColor"/>
  <node name="title" anchors="fill" insets="16"><LocalizedText key="common_ok" style="body"/></node>
  <node name="star" rotation="30" scale="2 2"><Image picture="icons/star" form="tiled"/></node>
  <use layout="layouts/controls/main_button" name="play" size="200 50"><node of="#label" active="false"/></use>
</node>)";

// The entries refer to one another, so that one mounted pack leads through all of its parts:
// layouts/race, which ShowPack() opens by that name, uses layouts/dot, which shows dot.png in the
// colour "sky" with the text "title" from texts/en.json. Renaming one entry breaks this chain.
std::string CreatePackSeed() {
  return ToFuzzerSeed(test::CreatePack({
      {"dot.png", test::CreatePng(4, 4)},
      {"pictures.xml", R"(<Pictures><picture name="dot" border="1"/></Pictures>)"},
      {"sounds/a.wav", CreateWavSeed()},
      {"config/sounds.xml",
       R"(<SoundEngineSettings><sound id="a"><clip sound="./sounds/a"/></sound></SoundEngineSettings>)"},
      {"config/windows.xml",
       R"(<UiSceneSettings><phone type="VardPopupView" template="./layouts/race"/></UiSceneSettings>)"},
      {"layouts/dot.xml",
       R"(<node><Image picture="./dot" color="@./sky"/><node><LocalizedText key="title"/></node></node>)"},
      {"layouts/race.xml", R"(<node><use layout="./layouts/dot" size="9 9"/></node>)"},
      {"texts/en.json", R"({"LocalizationList":[{"Key":"title","Value":"<b>Race</b>"}]})"},
      {"themes/colours.txt", "sky #112233 Sun Sun@20\nship ./dot@2\nnight true\n"},
  }));
}

// The canvas is shared by all inputs. It is therefore shown and cleared even if the layout is
// rejected, as some nodes may have been created before the error.
bool ShowLayout(FuzzInput input) {
  FuzzedScreen& screen = FuzzedScreen::Get();
  const bool isValid = engine::RunSafely("fuzz", [&] {
    engine::CreateLayoutFromText(screen.engine, base::AsText(input), "fuzzed", &screen.canvas);
  });
  screen.ShowAndClear();
  return isValid;
}

bool ShowPack(FuzzInput input) {
  FuzzedScreen& screen = FuzzedScreen::Get();
  // Mount() gets its own copy of the input. If it fails, nothing has been added to the canvas yet,
  // so the early return can skip ShowAndClear().
  const auto pack = ui::Pack::Mount(screen.engine, "fuzzed", base::Bytes(input.begin(), input.end()));
  if (!pack) return false;
  // Read all parts of the pack, even if some are invalid.
  const bool hasTexts = pack->AddTexts("fuzzed");
  const bool hasColours = pack->AddColours();
  const bool hasSounds = pack->AddSounds();
  const bool hasWindows = pack->Windows() != nullptr;
  // A missing or broken sound doesn't count as a rejected pack, as the result of the search is
  // ignored.
  if (const std::string soundName = pack->FindFirstOfType("Sound"); !soundName.empty())
    screen.engine.GetAssets().Find<engine::Sound>(pack->NameOf(soundName));
  const bool hasLayout = engine::RunSafely("fuzz", [&] { pack->Layout("layouts/race").Make(screen.canvas); });
  screen.ShowAndClear();
  // The results are only combined here, because && between the calls themselves would skip all
  // parts after the first invalid one.
  return hasTexts && hasColours && hasSounds && hasWindows && hasLayout;
}

// The box is small and the text wraps, shrinks and is cut off with an ellipsis, so even short
// inputs reach the code for all three. No text counts as rejected.
bool ShowText(FuzzInput input) {
  FuzzedScreen& screen = FuzzedScreen::Get();
  engine::CreateLayoutFromText(screen.engine, R"(<node size="90 60"><LocalizedText style="body" wrap="true"
      autoSize="8 20" overflow="ellipsis"/></node>)",
                               "fuzzed", &screen.canvas);
  screen.canvas.GetInChildren<engine::Text>()->SetText(base::AsText(input));
  screen.ShowAndClear();
  return true;
}

// Here the font is the malformed input and the text is fixed. The glyphs to load come from shaping
// with that same font, so its tables decide what GetGlyph() is asked for.
bool ShapeTextWithFont(FuzzInput input) {
  const auto font = engine::LoadFont(FuzzedScreen::Get().engine, "fuzzed",
                                     base::OwnedBytes::FromBytes({input.begin(), input.end()}));
  if (!font) return false;
  std::vector<engine::ShapedGlyph> shapedGlyphs;
  font->Shape(U"1.2", {.hasTabularDigits = true}, shapedGlyphs);
  for (const engine::ShapedGlyph& shaped : shapedGlyphs) font->GetGlyph(shaped.glyph);
  return true;
}
}  // namespace

std::vector<FuzzTarget> ListFuzzTargets() {
  return {
      {"layout",
       ShowLayout,
       {LayoutSeed, ReadSeedFile("tests/ui/pages/widgets.xml"), ReadSeedFile("tests/ui/pages/rows.xml")}},
      {"pack", ShowPack, {CreatePackSeed()}},
      {"text",
       ShowText,
       {"<b>Win</b> <size=12>3 <voffset=2>数独</size>\n<cspace=3>सुडोकू <line-height=9>سودوكو"}},
      {"font", ShapeTextWithFont, {CreateFontSeed()}},
  };
}

}  // namespace fuzz
