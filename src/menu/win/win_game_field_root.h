// The finished board on its way from the game to the win screen: a photograph in a frame of paper. It lies
// exactly over the live board when that goes, then the frame moves into the win screen and shrinks there.
// When something else has its place there, it stays behind and the ground covers it.
//
//   CaptureWinSnapshot · OnBeforeWinAnimationInGameScreen (the live board goes) ·
//   OnBeforeWinAnimationInWinScreen (the flight begins) · OnAfterWinAnimationInWinScreen
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/draw/image.h"
#include "engine/motion/tween.h"
#include "game/window/views/win_game_field_root.h"
#include "menu/win/widgets_list_provider.h"
#include "ui/device/device_specific.h"

namespace menu {

// The photograph itself. It keeps to its place in the frame and never looks mirrored.
class WinGameField final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("picture", _fieldSprite); }

  void Init(engine::Node& fieldParent, engine::Picture& sprite);
  void AttachInParent(engine::Node& parent);  // covers it
  void Show(bool playAnimation);
  void Hide(bool playAnimation);

 private:
  void Fade(float from, float to);

  base::Ref<engine::Image> _fieldSprite;
};

class WinGameFieldRoot final : public engine::Component, public game::IWinGameFieldRoot {
 public:
  // frame (all that flies), paper, shadow, place, picture (template), gameRadius
  void Describe(engine::Fields& fields) override;

  // --- the level is won
  void CaptureWinSnapshot(game::IBoardView& board) override;
  void ClearResultTexture();
  void OnBeforeWinAnimationInGameScreen(engine::Node& gameArea) override;
  void SetWinGameField();

  // --- the win screen
  engine::Node& FieldRect() const { return *_fieldRect; }
  engine::Image& FrameFieldImage() const { return *_frameFieldImage; }
  engine::OpacityGroup& ShadowInGame() const { return *_shadow; }
  engine::Node& WinFieldPlace() const { return *_winFieldPlace; }
  // What makes something of that height as large as the frame.
  base::Vec2 GetScaleParent(float height) const;
  void OnBeforeWinAnimationInWinScreen(engine::Node& parent);
  void OnAfterWinAnimationInWinScreen(int sortOrder);
  // Of a frame that is to fit the width of the screen.
  base::Vec2 GetPreviewScale() const;

  game::WinScreenWidgets GetAllWidgetsWrappers() const override;
  base::Signal<> OnAnimationDone;  // heard once

 private:
  std::optional<base::Rect> AreaToCapture() const;
  float GetFieldSize() const;
  void BecomeFrame(float way);

  base::Ref<engine::Node> _fieldRect;
  base::Ref<engine::Image> _frameFieldImage;
  base::Ref<engine::OpacityGroup> _shadow;
  base::Ref<engine::Node> _winFieldPlace;
  engine::Template _winGameFieldTemplate;
  ui::DeviceSpecificFloat _gameRadius;  // of the sheet of paper in the game

  std::shared_ptr<engine::Picture> _winResult;
  base::Insets _rim;  // by how much the picture reaches over the game area, in the world
  base::Insets _paperInGame;
  bool _isFlying = false;
  base::Ref<WinGameField> _winGameField;
  mutable WidgetsListProvider _widgetsListProvider;
};

}  // namespace menu
