// Arranges the digit buttons above the tool buttons, vertically centred. If there isn't enough space, the
// digit buttons shrink. Below the tools, there is space for a short message. If the column is too low for it,
// the message is directly above the digit buttons instead, where it covers the lower edge of the board.
#pragma once

#include "engine/canvas/layout_system.h"
#include "engine/scene/fields.h"

namespace game {

class PadColumn final : public engine::Component, public engine::ILayoutGroup {
 public:
  // Fields: numbers, tools, messages, roomy, tight. The last two contain the height of the digit buttons and
  // the gap below them, for large and for small screens. The sizes for other screens are between these.
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { node().RequestLayout(); }
  void Arrange(engine::Axis axis) override;

  // Leaves space above the column for text below the board.
  void SetTopMargin(float margin);
  // If `isCentral` is false, the column is at the lower edge of the node.
  void SetCentral(bool isCentral);

 private:
  struct Sizes {
    float Height = 0;  // of the digit buttons
    float Gap = 0;     // between the digit buttons and the tools
    void Describe(engine::Fields& fields) {
      fields("height", Height);
      fields("gap", Gap);
    }
  };

  void ArrangeVertically();

  base::Ref<engine::Node> _numbers;
  base::Ref<engine::Node> _tools;
  base::Ref<engine::Node> _messages;
  Sizes _normalSizes;
  Sizes _tightSizes;
  float _topMargin = 0;
  bool _isCentral = true;
};

}  // namespace game
