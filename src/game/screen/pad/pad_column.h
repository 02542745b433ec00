// Stands the digits and, below them, the tools as one group in the middle of its node, where thumbs reach
// them on every phone. Where there is too little room around them, both are lower and closer together.
#pragma once

#include "engine/canvas/layout_system.h"
#include "engine/scene/fields.h"

namespace game {

class PadColumn final : public engine::Component, public engine::ILayoutGroup {
 public:
  void Describe(engine::Fields& fields) override;  // numbers, tools, roomy and tight (height, gap)
  void OnFieldsChanged() override { node().MarkLayout(); }
  void Place(engine::Axis axis) override;

  // Else it stands on the lower edge.
  void SetCentral(bool isCentral);

 private:
  struct Sizes {
    float Height = 0;  // of the digits
    float Gap = 0;     // between them and the tools
    void Describe(engine::Fields& fields) {
      fields("height", Height);
      fields("gap", Gap);
    }
  };

  base::Ref<engine::Node> _numbers;
  base::Ref<engine::Node> _tools;
  Sizes _roomy;
  Sizes _tight;
  bool _isCentral = true;
};

}  // namespace game
