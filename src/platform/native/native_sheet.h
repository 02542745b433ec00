// What the native side shows above the whole game: an advertisement, or a page to read. Closes itself when
// the player asks for it or its time has run out.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/controls/button.h"
#include "platform/native/native_text.h"

namespace platform {

class NativeSheet final : public engine::Component {
 public:
  // Above windows, fades and splash screens.
  static constexpr int Order = 9800;
  // In the scene that is on the screen, with which it goes away.
  static NativeSheet& Open(engine::Engine& engine, std::string_view layout);
  // While one is, the back key closes it and is not for the game.
  static bool IsOpen(const engine::Engine& engine);

  void Describe(engine::Fields& fields) override;  // content, close, title, text, bar
  void OnCreate() override;
  void OnLateUpdate() override;
  void OnRectChanged() override { KeepClearOfEdges(); }
  void OnDestroy() override { Gone.Invoke(); }

  void SetKeys(std::string title, std::string text);
  // Fills the bar, says `Watched` and closes.
  void Play(float seconds);

  base::Signal<> Watched;
  base::Signal<> Gone;  // however it came to its end

 private:
  void KeepClearOfEdges();

  base::Ref<engine::Node> _content;
  base::Ref<engine::Button> _close;
  base::Ref<NativeText> _title;
  base::Ref<NativeText> _text;
  base::Ref<engine::Node> _bar;  // as wide as the part of its parent that has been watched
  bool _isNew = true;            // in the frame that has opened it
};

}  // namespace platform
