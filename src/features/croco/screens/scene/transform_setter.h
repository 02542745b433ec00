// Changes the size, position and scale of its node to one of several variants.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace croco {

class CrocoQuestRectTransformSetter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: variant (list)
  void SetVariant(std::string_view key);

 private:
  struct Variant {
    std::string Key;
    bool ChangesSize = false, ChangesPosition = false, ChangesScale = false;
    base::Vec2 SizeDelta, AnchoredPosition, Scale{1, 1};
    // Fields: key, setsSize, size, setsPosition, position, setsScale, scale.
    void Describe(engine::Fields& fields);
  };
  std::vector<Variant> _variants;
};

}  // namespace croco
