#include <gmock/gmock.h>

#include "engine/scene/layout.h"
#include "tests/support/game_test.h"
#include "ui/sound/playback_controller.h"

namespace ui {
namespace {

class SoundTest : public test::GameTest {
 protected:
  static AudioClipModel Clip(const char* name) { return {engine::Asset<engine::Sound>(name)}; }
  static SoundModel Model(const char* id, int most, const char* clip) { return {id, most, {Clip(clip)}}; }

  PlaybackController _playback{_engine};
};

TEST_F(SoundTest, EverySoundOfTheGameIsThere) {
  const auto settings = engine::LoadRecord<SoundEngineSettings>(_engine, "config/sounds/game");
  _playback.AddSettings(settings);
  for (const base::SoundType sound : base::GetEnumValues<base::SoundType>()) {
    _playback.PlaySound(sound);
    EXPECT_EQ(_playback.GetPlayingSounds(base::NameOf(sound)), 1) << base::NameOf(sound);
  }
}

TEST_F(SoundTest, PlaysNoMoreAtOnceThanAllowed) {
  SoundEngineSettings settings;
  settings.SoundsModels = {
      Model("click", 2, "sounds/Button"), Model("rain", 0, "sounds/Button"), {"empty", 0, {}}};
  _playback.AddSettings(settings);
  int finished = 0;
  for (int i = 0; i < 3; ++i) _playback.PlaySound("click", 0, 1, [&] { ++finished; });
  for (int i = 0; i < 3; ++i) _playback.PlaySound("rain", 0, 0, [&] { ++finished; });
  for (const char* id : {"empty", "unknown"}) _playback.PlaySound(id, 0, 1, [&] { ++finished; });
  EXPECT_EQ(_playback.GetPlayingSounds("click"), 2);
  RunFrames(60);
  EXPECT_EQ(finished, 2);
  EXPECT_EQ(_playback.GetPlayingSounds("click"), 0);
  EXPECT_EQ(_playback.GetPlayingSounds("rain"), 3);
  _playback.StopLastSound("rain");
  EXPECT_EQ(_playback.GetPlayingSounds("rain"), 2);
  _playback.StopAllSounds("rain");
  _playback.PlaySound("click", 0.5f, 1, [&] { ++finished; });
  RunFrames(30);
  EXPECT_EQ(_playback.GetPlayingSounds("click"), 1) << "its half second is not over yet";
  _playback.StopAllSounds();
  RunFrames(30);
  EXPECT_EQ(finished, 2) << "what was stopped calls nothing back";
}

TEST_F(SoundTest, EveryQuickTapClicks) {
  const auto settings = engine::LoadRecord<SoundEngineSettings>(_engine, "config/sounds/game");
  _playback.AddSettings(settings);
  int clicks = 0;
  for (int tap = 0; tap < 5; ++tap) {
    _engine.Post([&] { _playback.PlaySound("Button", 0, 1, [&] { ++clicks; }); });
    RunFrames(5);
  }
  RunSeconds(0.1);
  EXPECT_EQ(clicks, 5);
}

TEST_F(SoundTest, TheSetWithTheHigherPriorityCounts) {
  SoundEngineSettings game;
  game.SoundsModels = {Model("click", 1, "sounds/Button")};
  auto event = std::make_unique<SoundEngineSettings>();
  event->SoundsModels = {Model("click", 3, "sounds/Button")};
  event->Priority = 200;
  const auto mostAtOnce = [&] {
    for (int i = 0; i < 5; ++i) _playback.PlaySound("click");
    const int most = _playback.GetPlayingSounds("click");
    _playback.StopAllSounds();
    return most;
  };
  _playback.AddSettings(*event);
  _playback.AddSettings(game);
  EXPECT_EQ(mostAtOnce(), 3);
  event.reset();
  EXPECT_EQ(mostAtOnce(), 1);
}

TEST_F(SoundTest, IsMuteWhileThereIsAReason) {
  std::string told;
  const auto sound =
      _playback.OnSoundMuteChanged.Subscribe([&](bool isMute) { told += isMute ? "mute " : "loud "; });
  for (const char* reason : {"settings", "advertisement", "settings"}) _playback.AddSoundMuteReason(reason);
  _playback.RemoveSoundMuteReason("settings");
  _playback.RemoveSoundMuteReason("nobody");
  EXPECT_TRUE(_playback.SoundMute());
  EXPECT_FALSE(_playback.MusicMute());
  _playback.RemoveSoundMuteReason("advertisement");
  EXPECT_EQ(told, "mute loud ");
}

TEST_F(SoundTest, PlaylistsGoOnAndGiveWay) {
  SoundEngineSettings settings;
  settings.Playlists = {{"calm", true, {Clip("sounds/Button"), Clip("sounds/Win")}},
                        {"merry", false, {Clip("sounds/Win")}}};
  _playback.AddSettings(settings);
  _playback.PlayPlaylist("calm");
  for (int i = 0; i < 20; ++i) {
    RunFrames(30);
    ASSERT_EQ(_playback.GetPlayingSounds("calm"), 1);
  }
  using enum SwitchPlaylistsTransitionType;
  _playback.PlayPlaylist("merry", {FadeInFadeOut, 0.1f, 0.1f});
  RunFrames(3);
  EXPECT_EQ(_playback.GetPlayingSounds("merry"), 0);
  RunFrames(10);
  EXPECT_EQ(_playback.GetPlayingSounds("calm"), 0);
  EXPECT_EQ(_playback.GetPlayingSounds("merry"), 1);
  _playback.PlayPlaylist("calm", {Crossfade, 0.1f, 0.1f});
  EXPECT_EQ(_playback.GetPlayingSounds("merry") + _playback.GetPlayingSounds("calm"), 2);
  RunFrames(10);
  EXPECT_EQ(_playback.GetPlayingSounds("merry"), 0);
  _playback.StopCurrentMusicPlaylist();
  RunFrames(2);
  EXPECT_EQ(_playback.GetPlayingSounds("calm"), 0);
}

}  // namespace
}  // namespace ui
