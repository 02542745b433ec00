// Lets the layouts in a pack define what happens when the code raises an event, such as "inactiveToActive".
//
//   <CrocoQuestEngineEventsInvoker>
//     <event key="open"> <call runner="#chest" clip="shake"/> <call show="#glow"/> </event>
//   </CrocoQuestEngineEventsInvoker>
#pragma once

#include "features/croco/screens/scene/animation.h"
#include "features/croco/screens/scene/transform_setter.h"

namespace ui {
class PictureSequence;
}

namespace croco {

class CrocoQuestEngineEventsInvoker final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: event (list)
  void InvokeEventByIndex(std::size_t index, ClipVariation variation = {});
  // Raises the first event with this key. Returns false if there is none.
  bool InvokeEventByKey(std::string_view key, ClipVariation variation = {});

 private:
  struct Call {
    base::Ref<engine::Node> NodeToShow, NodeToHide;
    base::Ref<CrocoQuestAnimationRunner> AnimationRunner;
    std::string ClipName;
    base::Ref<CrocoQuestRectTransformSetter> VariantSetter;
    std::string VariantKey;
    base::Ref<ui::PictureSequence> PictureSequence;
    // Fields, all optional:
    //   show, hide       nodes to activate or deactivate
    //   runner, clip     an animation to play
    //   setter, variant  a variant to apply
    //   pictures         a picture sequence to play
    void Describe(engine::Fields& fields);
  };
  struct Event {
    std::string Key;
    std::vector<Call> Calls;
    void Describe(engine::Fields& fields);  // Fields: key, call (list)
  };
  static void PerformCalls(const Event& event, ClipVariation variation);

  std::vector<Event> _events;
};

}  // namespace croco
