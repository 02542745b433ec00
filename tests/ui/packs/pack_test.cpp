#include "ui/packs/pack.h"

#include <gmock/gmock.h>

#include "engine/draw/image.h"
#include "engine/draw/picture.h"
#include "tests/support/made_pack.h"
#include "tests/support/windows_test.h"
#include "ui/packs/picture_holder.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/localized_text.h"

namespace ui {
namespace {

using engine::Image;
using PackFiles = std::map<std::string, std::string>;

struct RaceData {
  static constexpr std::string_view RecordName = "RaceData";
  std::string Banner;
  void Describe(engine::Fields& fields) { fields("banner", Banner); }
};

class RaceView final : public AbstractWindowView {};
class RaceWindow final : public AbstractWindowController<RaceView> {
 public:
  std::string ScreenId() const override { return "race"; }
  void OnSubscribe() override {}
};

std::string TextsFile(const std::string& title) {
  return R"({"LocalizationList": [{"Key": "common_ok", "Value": "Stolen"}, {"Key": "sample_title", "Value": ")" +
         title + "\"}]}";
}

class PackTest : public test::WindowsUiTest {
 protected:
  PackTest() { _engine.GetTypes().Add<RaceView, AbstractWindowView>("RaceView"); }

  std::unique_ptr<Pack> Mount(const PackFiles& files) {
    return Pack::Mount(_engine, "race", test::CreatePack(files));
  }

  std::unique_ptr<Pack> MountRace(int rocketPixels, const std::string& sky, const std::string& title) {
    auto pack =
        Mount({{"RaceData.xml", "<RaceData banner='./layouts/banner'/>"},
               {"layouts/banner.xml",
                "<node><use layout='./layouts/rocket'/>"
                "<node><LocalizedText key='sample_title'/></node></node>"},
               {"layouts/rocket.xml", "<node><Image picture='./rocket' color='@./sample_sky'/></node>"},
               {"rocket.png", test::CreatePng(rocketPixels, rocketPixels)},
               {"themes/colours.txt", "sample_sky " + sky + " #111111 #222222\nsample_ship ./rocket"},
               {"texts/en.json", TextsFile(title)},
               {"texts/de.json", TextsFile("Rennen")}});
    EXPECT_TRUE(pack->AddColours());
    EXPECT_TRUE(pack->AddTexts(title));
    return pack;
  }
};

TEST_F(PackTest, LayoutsShowTheirOwnPicturesAndColoursInEveryThemeAndLanguage) {
  const auto first = MountRace(8, "#FF0000", "Race");
  const auto second = MountRace(16, "#00FF00", "Later");
  engine::Node& one = first->Layout(first->FirstRecord<RaceData>()->Banner).Make(_canvas);
  engine::Node& two = second->Layout("layouts/banner").Make(_canvas);
  EXPECT_EQ(one.GetInChildren<Image>()->GetPicture()->Pixels().width, 8);
  EXPECT_EQ(two.GetInChildren<Image>()->GetPicture()->Pixels().width, 16);
  EXPECT_EQ(two.GetInChildren<Image>()->GetColour(), base::Colour::Parse("#00FF00"));

  // A key without a path is looked up in the game first, and then in the first pack.
  EXPECT_EQ(_modules.GetColor("sample_sky"), base::Colour::Parse("#FF0000"));
  EXPECT_EQ(_modules.GetSprite("sample_ship")->Value.Get()->Pixels().width, 8);
  EXPECT_EQ(_texts.localization.GetValueByKey("common_ok"), "OK");
  EXPECT_EQ(_texts.localization.GetValueByKey("sample_title"), "Race");
  EXPECT_EQ(_texts.localization.GetValueByKey("sample_title", std::string_view("Later"), false), "Later");

  _themes.SetTheme(ThemeState::Black);
  EXPECT_EQ(two.GetInChildren<Image>()->GetColour(), base::Colour::Parse("#222222"));
  for (const auto& [language, title] : {std::pair{"de", "Rennen"}, {"fr", "Race"}}) {
    _texts.localization.SetLanguage(language);
    EXPECT_EQ(one.GetInChildren<LocalizedText>()->GetText(), title);
  }
}

TEST_F(PackTest, TakesAwayAllThatItBrought) {
  auto pack = MountRace(8, "#FF0000", "Race");
  const base::Ref<engine::Picture> rocket = pack->Layout("layouts/rocket").Make<Image>(_canvas).GetPicture();
  RunFrames(1);
  pack.reset();
  RunFrames(1);
  EXPECT_FALSE(rocket);
  EXPECT_FALSE(_modules.GetColor("sample_sky"));
  EXPECT_EQ(_texts.localization.GetValueByKey("sample_title"), "");
}

TEST_F(PackTest, ItsWindowsOpenUntilItGoesAndHideNoneOfTheGame) {
  auto pack = Mount({{"config/windows.xml",
                      "<UiSceneSettings><phone type='RaceView' template='./layouts/race'/>"
                      "<phone type='VardPopupView' template='./layouts/race'/></UiSceneSettings>"},
                     {"layouts/race.xml", "<node name='race'><RaceView/></node>"}});
  ASSERT_TRUE(pack->AddWindows(_windows));
  EXPECT_TRUE(pack->HasLayout<RaceView>("layouts/race"));
  EXPECT_FALSE(pack->HasLayout<Image>("layouts/race"));
  EXPECT_EQ(_windows.GetBlueprint(*_engine.GetTypes().Find("VardPopupView"))->Layout(),
            "layouts/windows/alert");
  const base::Ref<engine::Node> view = _windows.Open<RaceWindow>()->GetView();
  RunFrames(2);
  pack.reset();
  RunFrames(2);
  EXPECT_FALSE(view);
  EXPECT_FALSE(_windows.GetTop());
  EXPECT_FALSE(_windows.GetBlueprint(engine::TypeOf<RaceView>()));
}

TEST_F(PackTest, ItsSoundsPlayUnderMarkedIdsAndSilenceNoneOfTheGame) {
  PlaybackController playback(_engine);
  _texts.project.Services().BindExisting(playback);
  const auto shipped = engine::LoadRecord<SoundEngineSettings>(_engine, "config/sounds/game");
  playback.AddSettings(shipped);
  auto pack = Mount({{"config/sounds.xml",
                      "<SoundEngineSettings priority='999'><sound id='Wi'/>"
                      "<sound id='jump'><clip sound='./sounds/jump'/></sound>"
                      "</SoundEngineSettings>"},
                     {"sounds/jump.wav", *_engine.GetAssets().ReadText("sounds/Win")}});
  ASSERT_TRUE(pack->AddSounds("n"));
  ASSERT_TRUE(pack->AddSounds("n"));  // the second call doesn't mark the ids again
  for (const char* id : {"Win", "jumpn"}) {
    playback.PlaySound(id);
    EXPECT_EQ(playback.GetPlayingSounds(id), 1) << id;
  }
  pack.reset();
  RunFrames(2);
  playback.StopAllSounds();
  playback.PlaySound("jumpn");
  EXPECT_EQ(playback.GetPlayingSounds("jumpn"), 0);
}

TEST_F(PackTest, KeepsItsContentWhenANewerFileTakesItsPlace) {
  const base::Path file = _folder / "race.pack";
  EXPECT_FALSE(Pack::Mount(_engine, file));
  base::WriteFileSafely(file, test::CreatePack({{"balance.json", "1"}}));
  const auto old = Pack::Mount(_engine, file);
  base::WriteFileSafely(file, test::CreatePack({{"balance.json", "22"}}));
  EXPECT_EQ(Pack::Mount(_engine, file)->ReadText("balance"), "22");
  EXPECT_EQ(old->ReadText("balance.json"), "1");
}

TEST_F(PackTest, WhatIsDamagedIsRefused) {
  _log.Expect("damaged one: cut");
  EXPECT_FALSE(Pack::Mount(_engine, "cut", base::Bytes(20, 1)));
  const auto pack = Mount({{"RaceData.xml", "<RaceData baner='x'/>"},
                           {"texts/en.json", "{"},
                           {"themes/colours.txt", "sample_sky #12"},
                           {"config/sounds.xml", "<Other/>"},
                           {"config/windows.xml",
                            "<UiSceneSettings><phone type='RaceView' template='./none'/></UiSceneSettings>"},
                           {"layouts/race.xml", "<node><Unheard/></node>"}});
  _log.Expect("texts/en");
  _log.Expect("not a valid value for a theme");
  EXPECT_FALSE(pack->Record<RaceData>("RaceData"));
  EXPECT_FALSE(pack->Record<RaceData>("Missing"));
  EXPECT_FALSE(pack->AddTexts("race"));
  EXPECT_FALSE(pack->AddColours());
  EXPECT_FALSE(pack->AddSounds());
  EXPECT_FALSE(pack->AddWindows(_windows));
  EXPECT_FALSE(pack->AreLayoutsValid());
}

TEST_F(PackTest, LayoutsThatWouldExhaustStackOrMemoryAreRefused) {
  const auto times = [](int count, const std::string& text) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
  };
  PackFiles files{{"deep.xml", times(100'000, "<node>") + times(100'000, "</node>")}, {"0.xml", "<node/>"}};
  for (int i = 1; i < 10; ++i)
    files[std::to_string(i) + ".xml"] =
        "<node>" + times(10, "<use layout='./" + std::to_string(i - 1) + "'/>") + "</node>";
  const auto pack = Mount(files);
  EXPECT_NO_THROW(pack->Layout("2").Make(_canvas));
  EXPECT_THROW(pack->Layout("9").Make(_canvas), engine::LayoutError);
  EXPECT_THROW(pack->Layout("deep").Make(_canvas), engine::LayoutError);
}

// --- single pictures

class PictureHolderTest : public test::UiTest {
 protected:
  // Returns a request that is completed when the test raises the signal `answer`.
  engine::PictureRequest Later(base::Signal<engine::SharedPicture>& answer) {
    return [&answer](engine::PictureCallback callback) { return answer.Subscribe(std::move(callback)); };
  }
  engine::SharedPicture NewPicture() { return std::make_shared<engine::Picture>(nullptr, base::Rect{}); }
  std::string Showing() const {
    std::string showing = _holder.GetImage().IsEnabled() ? "picture" : "";
    for (const char* name : {"loading", "failed", "default"})
      if (_holder.node().Find(name)->IsSelfActive()) showing += name;
    return showing;
  }

  PictureHolder& _holder = *Make(R"(<node name="cell"><Image/>
      <PictureHolder image="#cell" loading="#loading" failed="#failed" default="#default"/>
      <node name="loading"/><node name="failed"/><node name="default"/></node>)")
                                .Get<PictureHolder>();
  base::Signal<engine::SharedPicture> _first, _second;
};

TEST_F(PictureHolderTest, ShowsOnlyTheAnswerToItsLastRequest) {
  _holder.Load(Later(_first));
  _holder.Load(Later(_second));
  _first.Invoke(NewPicture());
  EXPECT_EQ(Showing(), "loading");
  _second.Invoke(nullptr);
  EXPECT_EQ(Showing(), "failed");

  _holder.Retry();
  engine::SharedPicture picture = NewPicture();
  _second.Invoke(picture);
  EXPECT_EQ(Showing(), "picture");
  EXPECT_EQ(_holder.GetImage().GetPicture(), picture.get());
  _holder.ShowDefault();
  EXPECT_EQ(Showing(), "default");
  EXPECT_EQ(picture.use_count(), 1);
}

TEST_F(PictureHolderTest, APictureAtHandNeverLooksLoadingAndGoesBackWithTheHolder) {
  std::vector<PictureHolder::State> states;
  const auto watching =
      _holder.StateChanged.Subscribe([&](PictureHolder::State state) { states.push_back(state); });
  const engine::SharedPicture picture = NewPicture();
  _holder.Load(
      [&](const engine::PictureCallback& callback) { return callback(picture), base::Subscription(); });
  EXPECT_THAT(states, testing::ElementsAre(PictureHolder::State::Shown));
  _holder.node().Destroy();
  EXPECT_EQ(picture.use_count(), 1);
}

}  // namespace
}  // namespace ui
