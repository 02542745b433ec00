#include <gmock/gmock.h>

#include "engine/scene/layout.h"
#include "tests/support/game_test.h"
#include "ui/sound/playback_controller.h"

namespace ui {
namespace {

class SoundTest : public test::GameTest {
 protected:
  static AudioClipModel CreateClip(const char* name) { return {engine::Asset<engine::Sound>(name)}; }
  static SoundModel CreateSound(const char* id, int maxCountAtOnce) {
    return {id, maxCountAtOnce, {CreateClip("sounds/Button")}};
  }

  PlaybackController _playback{_engine};
};

TEST_F(SoundTest, EverySoundTypeHasASoundInTheGame) {
  const auto settings = engine::LoadRecord<SoundEngineSettings>(_engine, "config/sounds/game");
  _playback.AddSettings(settings);
  for (const base::SoundType sound : base::GetEnumValues<base::SoundType>()) {
    _playback.PlaySound(sound);
    EXPECT_EQ(_playback.GetPlayingSounds(base::NameOf(sound)), 1) << base::NameOf(sound);
  }
}

class SoundLimitTest : public SoundTest {
 protected:
  SoundLimitTest() {
    const int unlimited = 0;
    _settings.SoundsModels = {CreateSound("click", 2), CreateSound("rain", unlimited), {"empty", 0, {}}};
    _playback.AddSettings(_settings);
  }
  void Play(const char* id, int repeatTime = Once, float delaySeconds = 0) {
    _playback.PlaySound(id, delaySeconds, repeatTime, [this] { ++_finishedSounds; });
  }

  static constexpr int Once = 1, Endlessly = 0;
  SoundEngineSettings _settings;
  int _finishedSounds = 0;
};

TEST_F(SoundLimitTest, PlaysNoMoreSoundsAtOnceThanAllowed) {
  for (int i = 0; i < 3; ++i) Play("click");
  EXPECT_EQ(_playback.GetPlayingSounds("click"), 2);
  RunFrames(60);
  EXPECT_EQ(_finishedSounds, 2);
  EXPECT_EQ(_playback.GetPlayingSounds("click"), 0);
}

TEST_F(SoundLimitTest, RepeatsASoundUntilItIsStopped) {
  for (int i = 0; i < 3; ++i) Play("rain", Endlessly);
  RunFrames(60);
  EXPECT_EQ(_playback.GetPlayingSounds("rain"), 3);
  _playback.StopLastSound("rain");
  EXPECT_EQ(_playback.GetPlayingSounds("rain"), 2);
  _playback.StopAllSounds("rain");
  EXPECT_EQ(_playback.GetPlayingSounds("rain"), 0);
  EXPECT_EQ(_finishedSounds, 0);
}

TEST_F(SoundLimitTest, AStoppedSoundDoesNotCallItsCallback) {
  Play("click", Once, 0.5f);
  RunFrames(30);
  EXPECT_EQ(_playback.GetPlayingSounds("click"), 1) << "the delay isn't over yet";
  _playback.StopAllSounds();
  RunFrames(30);
  EXPECT_EQ(_finishedSounds, 0);
}

TEST_F(SoundLimitTest, IgnoresUnknownSoundsAndSoundsWithoutClips) {
  for (const char* id : {"empty", "unknown"}) Play(id);
  RunFrames(60);
  EXPECT_EQ(_finishedSounds, 0);
}

TEST_F(SoundTest, PlaysAClickForEachOfSeveralQuickTaps) {
  const auto settings = engine::LoadRecord<SoundEngineSettings>(_engine, "config/sounds/game");
  _playback.AddSettings(settings);
  int finishedClicks = 0;
  for (int tap = 0; tap < 5; ++tap) {
    _engine.Post([&] { _playback.PlaySound("Button", 0, 1, [&] { ++finishedClicks; }); });
    RunFrames(5);
  }
  RunSeconds(0.1);
  EXPECT_EQ(finishedClicks, 5);
}

TEST_F(SoundTest, UsesTheSettingsWithTheHighestPriority) {
  SoundEngineSettings gameSettings;
  gameSettings.SoundsModels = {CreateSound("click", 1)};
  auto eventSettings = std::make_unique<SoundEngineSettings>();
  eventSettings->SoundsModels = {CreateSound("click", 3)};
  eventSettings->Priority = 200;
  const auto countClicksAtOnce = [&] {
    for (int i = 0; i < 5; ++i) _playback.PlaySound("click");
    const int count = _playback.GetPlayingSounds("click");
    _playback.StopAllSounds();
    return count;
  };
  _playback.AddSettings(*eventSettings);
  _playback.AddSettings(gameSettings);
  EXPECT_EQ(countClicksAtOnce(), 3);
  eventSettings.reset();
  EXPECT_EQ(countClicksAtOnce(), 1);
}

TEST_F(SoundTest, IsMutedUntilAllReasonsAreRemoved) {
  std::string changes;
  const auto subscription =
      _playback.OnSoundMuteChanged.Subscribe([&](bool isMute) { changes += isMute ? "mute " : "loud "; });
  for (const char* reason : {"settings", "advertisement", "settings"}) _playback.AddSoundMuteReason(reason);
  _playback.RemoveSoundMuteReason("settings");
  _playback.RemoveSoundMuteReason("nobody");
  EXPECT_TRUE(_playback.SoundMute());
  EXPECT_FALSE(_playback.MusicMute());
  _playback.RemoveSoundMuteReason("advertisement");
  EXPECT_EQ(changes, "mute loud ");
}

class PlaylistTest : public SoundTest {
 protected:
  PlaylistTest() {
    const bool isShuffled = true;
    _settings.Playlists = {{"calm", isShuffled, {CreateClip("sounds/Button"), CreateClip("sounds/Win")}},
                           {"merry", !isShuffled, {CreateClip("sounds/Win")}}};
    _playback.AddSettings(_settings);
    _playback.PlayPlaylist("calm");
  }
  bool IsPlaying(const char* playlist) const { return _playback.GetPlayingSounds(playlist) == 1; }

  SoundEngineSettings _settings;
};

TEST_F(PlaylistTest, RepeatsUntilItIsStopped) {
  for (int i = 0; i < 20; ++i) {
    RunFrames(30);
    ASSERT_TRUE(IsPlaying("calm"));
  }
  _playback.StopCurrentMusicPlaylist();
  RunFrames(2);
  EXPECT_EQ(_playback.GetPlayingSounds("calm"), 0);
}

TEST_F(PlaylistTest, CanFadeOutBeforeTheNextOneBegins) {
  RunSeconds(1);  // until "calm" plays its long clip
  _playback.PlayPlaylist("merry", {SwitchPlaylistsTransitionType::FadeInFadeOut, 0.1f, 0.1f});
  RunFrames(3);
  EXPECT_EQ(_playback.GetPlayingSounds("merry"), 0);
  RunFrames(10);
  EXPECT_EQ(_playback.GetPlayingSounds("calm"), 0);
  EXPECT_TRUE(IsPlaying("merry"));
}

TEST_F(PlaylistTest, CanFadeOutWhileTheNextOneFadesIn) {
  RunSeconds(1);  // until "calm" plays its long clip
  _playback.PlayPlaylist("merry", {SwitchPlaylistsTransitionType::Crossfade, 0.1f, 0.1f});
  EXPECT_TRUE(IsPlaying("calm") && IsPlaying("merry"));
  RunFrames(10);
  EXPECT_EQ(_playback.GetPlayingSounds("calm"), 0);
}

}  // namespace
}  // namespace ui
