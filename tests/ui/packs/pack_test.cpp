#include "ui/packs/pack.h"

#include <gmock/gmock.h>

#include "engine/draw/image.h"
#include "engine/draw/picture.h"
#include "tests/support/made_pack.h"
#include "tests/support/windows_test.h"
#include "ui/controls/picture_holder.h"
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

std::string CreateTextsFile(const std::string& title) {
  return R"({"LocalizationList": [{"Key": "common_ok", "Value": "Stolen"}, {"Key": "sample_title", "Value": ")" +
         title + "\"}]}";
}

class PackTest : public test::WindowsUiTest {
 protected:
  PackTest() { _engine.GetTypes().Add<RaceView, AbstractWindowView>("RaceView"); }

  std::unique_ptr<Pack> MountPack(const PackFiles& files) {
    return Pack::Mount(_engine, "race", test::CreatePack(files));
  }

  std::unique_ptr<Pack> MountRacePack(int pictureSize, const std::string& skyColour,
                                      const std::string& title) {
    auto pack = MountPack(
        {{"RaceData.xml", "<RaceData banner='./layouts/banner'/>"},
         {"layouts/banner.xml",
          "<node><use layout='./layouts/rocket'/>"
          "<node><LocalizedText key='sample_title'/></node></node>"},
         {"layouts/rocket.xml", "<node><Image picture='./rocket' color='@./sample_sky'/></node>"},
         {"rocket.png", test::CreatePng(pictureSize, pictureSize)},
         {"themes/colours.txt", "sample_sky " + skyColour + " #111111 #222222\nsample_ship ./rocket"},
         {"texts/en.json", CreateTextsFile(title)},
         {"texts/de.json", CreateTextsFile("Rennen")}});
    EXPECT_TRUE(pack->AddColours());
    EXPECT_TRUE(pack->AddTexts("texts of " + title));
    return pack;
  }
};

class TwoPacksTest : public PackTest {
 protected:
  std::unique_ptr<Pack> _firstPack = MountRacePack(8, "#FF0000", "Race");
  std::unique_ptr<Pack> _secondPack = MountRacePack(16, "#00FF00", "Later");
  engine::Node& _firstBanner = _firstPack->Layout(_firstPack->FirstRecord<RaceData>()->Banner).Make(_canvas);
  engine::Node& _secondBanner = _secondPack->Layout("layouts/banner").Make(_canvas);
};

TEST_F(TwoPacksTest, LayoutsUseThePicturesAndColoursOfTheirOwnPack) {
  EXPECT_EQ(_firstBanner.GetInChildren<Image>()->GetPicture()->Pixels().width, 8);
  EXPECT_EQ(_secondBanner.GetInChildren<Image>()->GetPicture()->Pixels().width, 16);
  EXPECT_EQ(_secondBanner.GetInChildren<Image>()->GetColour(), base::Colour::Parse("#00FF00"));
}

TEST_F(TwoPacksTest, KeysWithoutAPathAreLookedUpInTheGameFirstAndThenInTheFirstPack) {
  EXPECT_EQ(_texts.localization.GetValueByKey("common_ok"), "OK") << "the game's text";
  EXPECT_EQ(_texts.localization.GetValueByKey("sample_title"), "Race") << "the first pack's text";
  EXPECT_EQ(_featureThemes.GetColor("sample_sky"), base::Colour::Parse("#FF0000"))
      << "the first pack's colour";
  EXPECT_EQ(_featureThemes.GetSprite("sample_ship")->Value.Get()->Pixels().width, 8)
      << "the first pack's picture";
  const std::string_view secondPackTexts = "texts of Later";
  const bool useMainAsFallback = false;
  EXPECT_EQ(_texts.localization.GetValueByKey("sample_title", secondPackTexts, useMainAsFallback), "Later");
}

TEST_F(TwoPacksTest, LayoutsFollowTheThemeAndTheLanguage) {
  _themes.SetTheme(ThemeState::Black);
  EXPECT_EQ(_secondBanner.GetInChildren<Image>()->GetColour(), base::Colour::Parse("#222222"));
  for (const auto& [language, title] : {std::pair{"de", "Rennen"}, {"fr", "Race"}}) {
    _texts.localization.SetLanguage(language);
    EXPECT_EQ(_firstBanner.GetInChildren<LocalizedText>()->GetText(), title);
  }
}

TEST_F(PackTest, RemovesItsContentsFromTheGameWhenItIsClosed) {
  auto pack = MountRacePack(8, "#FF0000", "Race");
  const base::Ref<engine::Picture> picture = pack->Layout("layouts/rocket").Make<Image>(_canvas).GetPicture();
  RunFrames(1);
  pack.reset();
  RunFrames(1);
  EXPECT_FALSE(picture);
  EXPECT_FALSE(_featureThemes.GetColor("sample_sky"));
  EXPECT_EQ(_texts.localization.GetValueByKey("sample_title"), "");
}

class PackWindowsTest : public PackTest {
 protected:
  PackWindowsTest() { EXPECT_TRUE(_pack->AddWindows(_windows)); }

  // The game already has a window for `VardPopupView`, which the pack must not replace.
  std::unique_ptr<Pack> _pack =
      MountPack({{"config/windows.xml",
                  "<UiSceneSettings><phone type='RaceView' template='./layouts/race'/>"
                  "<phone type='VardPopupView' template='./layouts/race'/></UiSceneSettings>"},
                 {"layouts/race.xml", "<node name='race'><RaceView/></node>"}});
};

TEST_F(PackWindowsTest, AWindowCanBeOpenedUntilThePackIsClosed) {
  EXPECT_TRUE(_pack->HasLayout<RaceView>("layouts/race"));
  EXPECT_FALSE(_pack->HasLayout<Image>("layouts/race"));
  const base::Ref<engine::Node> view = _windows.Open<RaceWindow>()->GetView();
  RunFrames(2);
  _pack.reset();
  RunFrames(2);
  EXPECT_FALSE(view);
  EXPECT_FALSE(_windows.GetTop());
  EXPECT_FALSE(_windows.GetBlueprint(engine::TypeOf<RaceView>()));
}

TEST_F(PackWindowsTest, TheyDoNotReplaceTheWindowsOfTheGame) {
  EXPECT_EQ(_windows.GetBlueprint(*_engine.GetTypes().Find("VardPopupView"))->Layout(),
            "layouts/windows/alert");
}

class PackSoundsTest : public PackTest {
 protected:
  PackSoundsTest() {
    _texts.project.Services().BindExisting(_playback);
    _playback.AddSettings(_gameSounds);
    EXPECT_TRUE(_pack->AddSounds("n"));
  }
  bool CanPlay(const char* id) {
    _playback.StopAllSounds();
    _playback.PlaySound(id);
    return _playback.GetPlayingSounds(id) == 1;
  }

  PlaybackController _playback{_engine};
  const SoundEngineSettings _gameSounds =
      engine::LoadRecord<SoundEngineSettings>(_engine, "config/sounds/game");
  // `AddSounds` appends "n" to the ids of these sounds. This turns "Wi" into "Win", the id of a sound that
  // the game already has. The pack must not replace that sound.
  std::unique_ptr<Pack> _pack = MountPack({{"config/sounds.xml",
                                            "<SoundEngineSettings priority='999'><sound id='Wi'/>"
                                            "<sound id='jump'><clip sound='./sounds/jump'/></sound>"
                                            "</SoundEngineSettings>"},
                                           {"sounds/jump.wav", *_engine.GetAssets().ReadText("sounds/Win")}});
};

TEST_F(PackSoundsTest, CanBePlayedWithASuffixUntilThePackIsClosed) {
  EXPECT_TRUE(CanPlay("jumpn"));
  EXPECT_TRUE(_pack->AddSounds("n"));
  EXPECT_TRUE(CanPlay("jumpn")) << "the second call doesn't add the suffix again";
  _pack.reset();
  RunFrames(2);
  EXPECT_FALSE(CanPlay("jumpn"));
}

TEST_F(PackSoundsTest, DoNotReplaceTheSoundsOfTheGame) {
  EXPECT_TRUE(CanPlay("Win"));
}

TEST_F(PackTest, KeepsItsContentsIfItsFileIsReplaced) {
  const base::Path file = _folder / "race.pack";
  EXPECT_FALSE(Pack::Mount(_engine, file)) << "there is no file yet";
  base::WriteFileSafely(file, test::CreatePack({{"balance.json", "1"}}));
  const auto oldPack = Pack::Mount(_engine, file);
  base::WriteFileSafely(file, test::CreatePack({{"balance.json", "22"}}));
  EXPECT_EQ(Pack::Mount(_engine, file)->ReadText("balance"), "22");
  EXPECT_EQ(oldPack->ReadText("balance.json"), "1");
}

TEST_F(PackTest, ADamagedPackIsNotOpened) {
  _log.Expect("damaged package: cut");
  EXPECT_FALSE(Pack::Mount(_engine, "cut", base::Bytes(20, 1)));
}

TEST_F(PackTest, DamagedContentsAreNotAdded) {
  const auto pack =
      MountPack({{"RaceData.xml", "<RaceData baner='x'/>"},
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

std::string Repeat(std::string_view text, int count) {
  std::string repeated;
  for (int i = 0; i < count; ++i) repeated += text;
  return repeated;
}

TEST_F(PackTest, RefusesLayoutsThatWouldExhaustTheMemory) {
  // Each layout contains the previous one ten times, so that layout 9 would have a billion nodes.
  PackFiles files{{"0.xml", "<node/>"}};
  for (int i = 1; i < 10; ++i) {
    const std::string previousLayout = "<use layout='./" + std::to_string(i - 1) + "'/>";
    files[std::to_string(i) + ".xml"] = "<node>" + Repeat(previousLayout, 10) + "</node>";
  }
  const auto pack = MountPack(files);
  EXPECT_NO_THROW(pack->Layout("2").Make(_canvas));
  EXPECT_THROW(pack->Layout("9").Make(_canvas), engine::LayoutError);
}

TEST_F(PackTest, RefusesLayoutsThatWouldExhaustTheStack) {
  const int depth = 100'000;
  const auto pack = MountPack({{"deep.xml", Repeat("<node>", depth) + Repeat("</node>", depth)}});
  EXPECT_THROW(pack->Layout("deep").Make(_canvas), engine::LayoutError);
}

// --- single pictures

class PictureHolderTest : public test::UiTest {
 protected:
  // Returns a request that is completed when the test raises the signal `response`.
  engine::PictureRequest CreateRequest(base::Signal<engine::SharedPicture>& response) {
    return [&response](engine::PictureCallback callback) { return response.Subscribe(std::move(callback)); };
  }
  engine::SharedPicture CreatePicture() { return std::make_shared<engine::Picture>(nullptr, base::Rect{}); }
  std::string GetVisibleNode() const {
    std::string visibleNode = _holder.GetImage().IsEnabled() ? "picture" : "";
    for (const char* name : {"loading", "failed", "default"})
      if (_holder.node().Find(name)->IsSelfActive()) visibleNode += name;
    return visibleNode;
  }

  PictureHolder& _holder = *Make(R"(<node name="cell"><Image/>
      <PictureHolder image="#cell" loading="#loading" failed="#failed" default="#default"/>
      <node name="loading"/><node name="failed"/><node name="default"/></node>)")
                                .Get<PictureHolder>();
  base::Signal<engine::SharedPicture> _firstResponse, _secondResponse;
};

TEST_F(PictureHolderTest, IgnoresTheResponseToAnEarlierRequest) {
  _holder.Load(CreateRequest(_firstResponse));
  _holder.Load(CreateRequest(_secondResponse));
  _firstResponse.Invoke(CreatePicture());
  EXPECT_EQ(GetVisibleNode(), "loading");
  _secondResponse.Invoke(CreatePicture());
  EXPECT_EQ(GetVisibleNode(), "picture");
}

TEST_F(PictureHolderTest, CanRepeatAFailedRequest) {
  _holder.Load(CreateRequest(_firstResponse));
  const engine::SharedPicture noPicture = nullptr;
  _firstResponse.Invoke(noPicture);
  EXPECT_EQ(GetVisibleNode(), "failed");
  _holder.Retry();
  const engine::SharedPicture picture = CreatePicture();
  _firstResponse.Invoke(picture);
  EXPECT_EQ(GetVisibleNode(), "picture");
  EXPECT_EQ(_holder.GetImage().GetPicture(), picture.get());
}

class AvailablePictureTest : public PictureHolderTest {
 protected:
  void LoadPicture() {
    _holder.Load([this](const engine::PictureCallback& callback) {
      callback(_picture);
      return base::Subscription();
    });
  }
  bool IsPictureReleased() const { return _picture.use_count() == 1; }

  const engine::SharedPicture _picture = CreatePicture();
};

TEST_F(AvailablePictureTest, IsShownWithoutALoadingIndicator) {
  std::vector<PictureHolder::State> states;
  const auto subscription =
      _holder.StateChanged.Subscribe([&](PictureHolder::State state) { states.push_back(state); });
  LoadPicture();
  EXPECT_THAT(states, testing::ElementsAre(PictureHolder::State::Shown));
}

TEST_F(AvailablePictureTest, IsReleasedWhenItIsNoLongerShown) {
  LoadPicture();
  EXPECT_FALSE(IsPictureReleased());
  _holder.ShowDefault();
  EXPECT_EQ(GetVisibleNode(), "default");
  EXPECT_TRUE(IsPictureReleased());
  LoadPicture();
  _holder.node().Destroy();
  EXPECT_TRUE(IsPictureReleased());
}

}  // namespace
}  // namespace ui
