// Tests the game window without a display. The tests create the operating system's events themselves.
#include "engine/device/window.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_opengles2.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <array>
#include <csignal>

#include "engine/canvas/canvas.h"
#include "engine/draw/camera.h"
#include "engine/draw/image.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "tests/support/programs_folder.h"

// Must be included last, because X11 defines common words as macros.
#include <SDL2/SDL_syswm.h>

namespace engine {
namespace {

class WindowTest : public testing::Test {
 protected:
  WindowTest() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    _engine = std::make_unique<Engine>(
        EngineSettings{.dataFolder = test::SharedTemporaryFolder(), .isOffscreen = false});
    _engine->Frame();
    _log.clear();
    _focus = _engine->FocusChanged.Subscribe([this](bool has) { _log += has ? "focus " : "no focus "; });
    _pause =
        _engine->PauseChanged.Subscribe([this](bool isPaused) { _log += isPaused ? "pause " : "resume "; });
  }
  // Returns the id of the newest window, because this process may have other windows.
  static Uint32 NewestWindow() {
    Uint32 newest = 0;
    for (Uint32 id = 1; id < 1000; ++id)
      if (SDL_GetWindowFromID(id)) newest = id;
    return newest;
  }
  void Tell(SDL_EventType type, const std::function<void(SDL_Event&)>& fill = {}) {
    SDL_Event event{};
    event.type = type;
    event.window.windowID = NewestWindow();  // all types of events have this field at the same position
    if (fill) fill(event);
    SDL_PushEvent(&event);
  }
  void TellWindow(SDL_WindowEventID id) {
    Tell(SDL_WINDOWEVENT, [&](SDL_Event& event) { event.window.event = static_cast<Uint8>(id); });
  }

  std::unique_ptr<Engine> _engine;
  std::string _log;
  base::Subscription _focus, _pause;
};

TEST_F(WindowTest, LeavesAndComesBackInOrder) {
  TellWindow(SDL_WINDOWEVENT_FOCUS_LOST);
  _engine->Frame();
  EXPECT_FALSE(_engine->GetWindow().IsInBackground());
  TellWindow(SDL_WINDOWEVENT_MINIMIZED);
  _engine->Frame();
  EXPECT_TRUE(_engine->GetWindow().IsInBackground());
  TellWindow(SDL_WINDOWEVENT_FOCUS_GAINED);
  TellWindow(SDL_WINDOWEVENT_RESTORED);
  _engine->GetWindow().Wait();
  EXPECT_FALSE(_engine->GetWindow().IsInBackground());
  EXPECT_EQ(_log, "no focus pause resume focus ");
  _log.clear();
  TellWindow(SDL_WINDOWEVENT_HIDDEN);
  TellWindow(SDL_WINDOWEVENT_SHOWN);
  TellWindow(SDL_WINDOWEVENT_FOCUS_GAINED);
  _engine->Frame();
  EXPECT_EQ(_log, "no focus pause resume focus ");
  TellWindow(SDL_WINDOWEVENT_CLOSE);
  _engine->Frame();
  EXPECT_TRUE(_engine->IsQuitting());
}

TEST_F(WindowTest, ALockerThatTakesTheKeyboardTakesTheFocusButAShortcutDoesNot) {
  SDL_SysWMmsg message{};
  message.subsystem = SDL_SYSWM_X11;
  const auto tell = [&](int type, int mode, int frames) {
    message.msg.x11.event.type = type;
    message.msg.x11.event.xfocus.mode = mode;
    Tell(SDL_SYSWMEVENT, [&](SDL_Event& event) { event.syswm.msg = &message; });
    for (int i = 0; i < frames; ++i) _engine->Frame();
  };
  tell(FocusOut, NotifyGrab, 30);
  tell(FocusIn, NotifyUngrab, 90);
  EXPECT_EQ(_log, "");
  tell(FocusOut, NotifyGrab, 90);
  EXPECT_EQ(_log, "no focus ");
  tell(FocusIn, NotifyUngrab, 1);
  EXPECT_EQ(_log, "no focus focus ");
}

TEST_F(WindowTest, KeepsTheScreenAwakeOnlyWhenAskedAndInFocus) {
  for (const bool neverSleeps : {false, true}) {
    _engine->GetDevice().neverSleeps = neverSleeps;
    for (const auto& [event, hasFocus] : {std::pair{SDL_WINDOWEVENT_FOCUS_GAINED, true},
                                          {SDL_WINDOWEVENT_FOCUS_LOST, false},
                                          {SDL_WINDOWEVENT_FOCUS_GAINED, true},
                                          {SDL_WINDOWEVENT_MINIMIZED, false}}) {
      TellWindow(event);
      _engine->Frame();
      EXPECT_EQ(SDL_IsScreenSaverEnabled() == SDL_FALSE, neverSleeps && hasFocus) << event;
    }
  }
}

TEST_F(WindowTest, TheGameSeesTheDeviceWhateverTheWindowMeasures) {
  Node& canvas = _engine->GetScenes().PersistentRoot().AddChild("canvas");
  canvas.Add<Canvas>();
  canvas.AddChild("corner").Add<Image>().SetColour({1, 0, 0, 1});
  Node& corner = *canvas.Find("corner");
  corner.SetAnchors({{0, 0}, {0, 0}});
  corner.SetPosition({50, 50});
  corner.SetSizeDelta({60, 60});

  const Bitmap picture = _engine->GetRenderer().ReadScreen().value();
  const float scale = static_cast<float>(picture.height) / 2160;
  EXPECT_LT(scale, 1);
  EXPECT_NEAR(static_cast<float>(picture.width), 1080 * scale, 1);
  // The position in pixels, from the lower left corner.
  const Vec2 place = Vec2{50, 50} * (static_cast<float>(picture.height) / 750);
  const auto pixel = static_cast<std::size_t>(
      (picture.height - 1 - static_cast<int>(place.y)) * picture.width + static_cast<int>(place.x));
  EXPECT_EQ(picture.rgba[pixel * 4], 255);
  EXPECT_EQ(picture.rgba[pixel * 4 + 1], 0);

  Tell(SDL_MOUSEBUTTONDOWN, [&](SDL_Event& event) {
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = static_cast<int>(place.x);
    event.button.y = _engine->GetWindow().Height() - static_cast<int>(place.y);
  });
  Tell(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.sym = SDLK_ESCAPE; });
  _engine->Frame();
  ASSERT_EQ(_engine->GetInput().Pointers().size(), 1u);
  EXPECT_TRUE(_engine->GetInput().Pointers()[0]->target == &corner);
  EXPECT_NEAR(_engine->GetInput().Pointers()[0]->position.x, 50 * 2.88f, 5);
  EXPECT_TRUE(_engine->GetInput().WasPressed(Key::Back));
}

TEST_F(WindowTest, TheBarsBesideThePictureAreDimmedWithIt) {
  const Colour ground = Colour::FromRgb(0xFBF9F5);
  Node& root = _engine->GetScenes().PersistentRoot();
  root.Add<Camera>().SetBackground(ground);
  Node& page = root.AddChild("page");
  page.Add<Canvas>();
  page.Add<Image>().SetColour(ground);
  const Window& window = _engine->GetWindow();
  SDL_SetWindowSize(SDL_GetWindowFromID(NewestWindow()), window.Width(), window.Height() / 2);
  ASSERT_GT(window.PictureArea().x, 10);

  const auto readPixels = reinterpret_cast<decltype(&glReadPixels)>(SDL_GL_GetProcAddress("glReadPixels"));
  for (const float brightness : {1.0f, 0.77f, 0.5f, 0.0f}) {
    _engine->GetDevice().brightness = brightness;
    const Bitmap picture = _engine->GetRenderer().ReadScreen().value();
    std::array<std::uint8_t, 4> bar{};
    // Without a display, the buffers aren't swapped, so the drawn picture can still be read.
    readPixels(5, 5, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, bar.data());
    EXPECT_TRUE(std::equal(bar.begin(), bar.end(), picture.rgba.begin())) << brightness;
  }
}

TEST_F(WindowTest, WithCtrlASecondFingerGoesDownOnTheSameThingOnly) {
  Node& canvas = _engine->GetScenes().PersistentRoot().AddChild("canvas");
  canvas.Add<Canvas>();
  Node& board = canvas.AddChild("board");
  board.Add<Image>();
  board.SetSizeDelta({300, 300});
  _engine->Frame();
  const Window& window = _engine->GetWindow();
  SDL_SetModState(KMOD_CTRL);
  for (const auto& [part, fingers] : {std::pair{0.45f, 2}, {0.1f, 1}}) {
    // The second finger mirrors the first one. If the board isn't centred, the second finger may be outside
    // the board.
    board.SetPosition({part < 0.2f ? -100.0f : 0.0f, 0});
    _engine->Frame();
    const auto point = [&](SDL_Event& event) {
      event.button.button = SDL_BUTTON_LEFT;
      event.button.x = static_cast<int>(part * static_cast<float>(window.Width()));
      event.button.y = window.Height() / 2;
    };
    Tell(SDL_MOUSEBUTTONDOWN, point);
    _engine->Frame();
    EXPECT_EQ(std::ssize(_engine->GetInput().Pointers()), fingers) << part;
    Tell(SDL_MOUSEBUTTONUP, point);
    _engine->Frame();
    EXPECT_TRUE(_engine->GetInput().Pointers().empty());
  }
  SDL_SetModState(KMOD_NONE);
}

// Runs in a separate process, because the first window of a process determines whether SDL handles its
// signals.
TEST(OffscreenWindow, QuitsInOrderWhenTheProcessIsToEnd) {
  constexpr unsigned LongestWait = 60;  // seconds
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto runUntilAsked = [] {
    alarm(LongestWait);
    bool wasPaused = false;
    {
      const core::TemporaryFolder folder;
      Engine engine({.dataFolder = folder.path, .hasSimulatedClock = false});
      engine.GetWindow().MakeCurrent();
      const auto pause = engine.PauseChanged.Subscribe([&](bool isPaused) { wasPaused = isPaused; });
      raise(SIGTERM);
      engine.Run();
    }
    std::_Exit(wasPaused ? 0 : 1);
  };
  EXPECT_EXIT(runUntilAsked(), testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace engine
