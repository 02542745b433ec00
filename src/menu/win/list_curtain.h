// Covers one end of a list of widgets, so that no widget is chopped off there. Only a small part of a widget
// is hidden completely. If more of it is visible, it fades out softly.
//
// The curtain is centred on the end of the list. Its outer half must be opaque, and its inner half must fade
// out.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace menu {

class ListCurtain final : public engine::Component {
 public:
  // Fields:
  //   list: the parent of the widgets
  //   fade: the height over which the list fades out in the gap between two widgets
  //   atTop: true for the curtain at the upper end
  void Describe(engine::Fields& fields) override;
  void OnLateUpdate() override;

 private:
  base::Ref<engine::Node> _list;
  float _fadeHeight = 0;
  bool _isAtTop = false;
};

}  // namespace menu
