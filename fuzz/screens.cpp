// Tests the contents of invalid packs by showing them for one frame: texts, fonts, and layouts with the
// components of the engine and of src/ui.
#include "engine/text/text.h"
#include "fuzz/frame/fuzzed_screen.h"
#include "fuzz/frame/media_seeds.h"
#include "ui/packs/pack.h"

namespace fuzz {

namespace {
constexpr const char* LayoutSeed = R"(<node name="card" size="300 200" anchors="top fill" pivot="0.5 1">
  <Image radius="18" color="@Settings_HeaderColor"/>
  <node name="title" anchors="fill" insets="16"><LocalizedText key="common_ok" style="body"/></node>
  <node name="star" rotation="30" scale="2 2"><Image picture="icons/star" form="tiled"/></node>
  <use layout="layouts/controls/main_button" name="play" size="200 50"><node of="#label" active="false"/></use>
</node>)";

std::string PackSeed() {
  return SeedOf(test::CreatePack({
      {"dot.png", test::CreatePng(4, 4)},
      {"pictures.xml", R"(<Pictures><picture name="dot" border="1"/></Pictures>)"},
      {"sounds/a.wav", WavSeed()},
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

bool ShowLayout(Input input) {
  FuzzedScreen& screen = FuzzedScreen::Get();
  const bool isMade = engine::RunSafely("fuzz", [&] {
    engine::CreateLayoutFromText(screen.engine, base::AsText(input), "fuzzed", &screen.canvas);
  });
  screen.ShowAndClear();
  return isMade;
}

bool ShowPack(Input input) {
  FuzzedScreen& screen = FuzzedScreen::Get();
  const auto pack = ui::Pack::Mount(screen.engine, "fuzzed", base::Bytes(input.begin(), input.end()));
  if (!pack) return false;
  bool isWhole = pack->AddTexts("fuzzed");
  isWhole &= pack->AddColours();
  isWhole &= pack->AddSounds();
  isWhole &= pack->Windows() != nullptr;
  if (const std::string name = pack->FindFirstOfType("Sound"); !name.empty())
    screen.engine.GetAssets().Find<engine::Sound>(pack->NameOf(name));
  isWhole &= engine::RunSafely("fuzz", [&] { pack->Layout("layouts/race").Make(screen.canvas); });
  screen.ShowAndClear();
  return isWhole;
}

bool ShowText(Input input) {
  FuzzedScreen& screen = FuzzedScreen::Get();
  engine::CreateLayoutFromText(screen.engine, R"(<node size="90 60"><LocalizedText style="body" wrap="true"
      autoSize="8 20" overflow="ellipsis"/></node>)",
                               "fuzzed", &screen.canvas);
  screen.canvas.GetInChildren<engine::Text>()->SetText(base::AsText(input));
  screen.ShowAndClear();
  return true;
}

bool SetInFont(Input input) {
  const auto font = engine::LoadFont(FuzzedScreen::Get().engine, "fuzzed", {input.begin(), input.end()});
  if (!font) return false;
  std::vector<engine::ShapedGlyph> shaped;
  font->Shape(U"1.2", {.hasTabularDigits = true}, shaped);
  for (const engine::ShapedGlyph& each : shaped) font->GetGlyph(each.glyph);
  return true;
}
}  // namespace

std::vector<Reader> Readers() {
  return {
      {"layout",
       ShowLayout,
       {LayoutSeed, SeedFile("tests/ui/pages/widgets.xml"), SeedFile("tests/ui/pages/rows.xml")}},
      {"pack", ShowPack, {PackSeed()}},
      {"text",
       ShowText,
       {"<b>Win</b> <size=12>3 <voffset=2>数独</size>\n<cspace=3>सुडोकू <line-height=9>سودوكو"}},
      {"font", SetInFont, {FontSeed()}},
  };
}

}  // namespace fuzz
