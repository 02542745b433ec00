// Lets a downloaded pack choose the landscape of a popup, or of a page in a popup. Without it, there is a
// meadow. The pack adds this node to the popup or the page:
//
//   <node name="landscape" active="false"> <Image picture="./hills" color="@./light" target="false"/> </node>
//
// The node never becomes visible. Its picture appears behind the buttons, and its colour behind the text.
// Packs can't override the nodes of the landscape themselves, because older versions of the game open the
// same packs, and reject layouts that refer to unknown nodes.
#pragma once

#include "engine/draw/image.h"

namespace ui {

class PackLandscape final : public engine::Component {
 public:
  // Fields: light (the image behind the text), ground (the image behind the buttons)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

 private:
  base::Ref<engine::Image> _light;
  base::Ref<engine::Image> _ground;
};

}  // namespace ui
