// An avatar in a tab: one to choose, the one that is being earned, or a lock. Its node is named "avatar_ID".
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/controls/button.h"
#include "engine/scene/layout.h"
#include "engine/text/text.h"
#include "features/avatars/rules/avatar_rows.h"
#include "features/avatars/screens/avatars_sprite_container.h"

namespace avatars {

// Decoding a picture takes some milliseconds, so a tab that opens spreads them over its first frames.
class PictureQueue {
 public:
  int TakeTurn() { return _waiting++ / PerFrame; }  // in so many frames
  void EndFrame() { _waiting = std::max(_waiting - PerFrame, 0); }

 private:
  static constexpr int PerFrame = 3;
  int _waiting = 0;
};

class AvatarsCellView final : public engine::Component {
 public:
  // button, avatar (is pressed and shaken), picture, selector, lock, description, placeholder, title, text,
  // bar
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  void SetData(AvatarsCellData data, PictureQueue& pictures);
  void Deactivate();  // gives its picture back
  const AvatarsCellData& Data() const { return _data; }
  base::Vec2 PicturePosition() const { return _avatar->WorldPosition(); }
  base::Signal<> Clicked;  // before the cell acts on it

 private:
  void FillDescription();
  void OnAvatarLoaded(ui::PictureHolder::State state);
  void UpdateSelector(bool isAnimated);
  void OnAvatarClick();
  void Choose();
  void Shake();

  base::Ref<engine::Button> _button;
  base::Ref<engine::Node> _avatar;
  base::Ref<AvatarsSpriteContainer> _spriteContainer;
  base::Ref<engine::OpacityGroup> _selector;
  base::Ref<engine::Node> _lock;
  base::Ref<engine::Node> _description;
  base::Ref<engine::Node> _placeholder;  // of the description
  base::Ref<engine::Text> _title;
  base::Ref<engine::Text> _text;
  base::Ref<AvatarsProgressBar> _progressBar;

  AvatarsCellData _data;
  engine::Sequence _clickSequence;
  engine::Sequence _selectorSequence;
  base::Subscription _choice;
};

// Cells of equal width side by side; a short last row leaves the rest blank.
class AvatarsRowView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // cell, smallCell, cells (their parent)
  void SetData(const AvatarsRowData& row, int countInRow, bool needSmallAvatars, PictureQueue& pictures);
  void OnRelease() { DeactivateFrom(0); }
  base::Signal<AvatarsCellView&> CellClicked;

 private:
  void DeactivateFrom(std::size_t first);

  engine::Template _cellTemplate;
  engine::Template _cellTemplateSmall;
  base::Ref<engine::Node> _parent;
  std::vector<base::Ref<AvatarsCellView>> _cells;
};

}  // namespace avatars
