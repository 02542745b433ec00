// Arranges the digit buttons above the tool buttons. The gap between them is as high as possible, because it
// shows the landscape behind the level, and short messages. If an advertisement makes the column too low for
// a message, all gaps look equal. The empty area at the edge of the screen is seen as a part of the gap below
// the tools.
#pragma once

#include "engine/canvas/layout_system.h"
#include "engine/scene/fields.h"

namespace game {

class PadColumn final : public engine::Component, public engine::ILayoutGroup {
 public:
  // Fields:
  //   numbers, tools, messages
  //   lowest, highest: the smallest and largest height of the digit buttons. They only get lower if an
  //     advertisement leaves too little space
  //   gap: the preferred size of all gaps if there is no space for a message. A tooltip fits into it
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { node().RequestLayout(); }
  void Arrange(engine::Axis axis) override;

  // Leaves space above the column for text below the board.
  void SetTopMargin(float margin);
  // If `isCentral` is false, the column is at the lower edge of the node.
  void SetCentral(bool isCentral);

 private:
  struct Gaps {
    float Top = 0;
    float Tools = 0;  // between the digit buttons and the tools
    float Bottom = 0;
  };

  void ArrangeVertically();
  Gaps WidenToolsGap(float space, float minTopGap) const;
  Gaps DistributeSpace(float space, float minTopGap) const;
  bool IsAboveAdvertisement() const;
  float FindMinBottomGap() const;
  float FindEmptySpaceBelow() const;

  base::Ref<engine::Node> _numbers;
  base::Ref<engine::Node> _tools;
  base::Ref<engine::Node> _messages;
  float _minNumbersHeight = 0;
  float _maxNumbersHeight = 0;
  float _preferredGap = 0;
  float _topMargin = 0;
  bool _isCentral = true;
};

}  // namespace game
