#include "features/daily/screens/rect_duplication.h"

#include "engine/scene/fields.h"

namespace daily {

void DailyChallengeRectDuplication::Describe(engine::Fields& fields) {
  fields("target", _target);
}

void DailyChallengeRectDuplication::OnRectChanged() {
  _target->SetPivot(node().Pivot());
  _target->SetAnchors(node().GetAnchors());
  _target->SetPosition(node().Position());
  _target->SetSizeDelta(node().SizeDelta());
}

}  // namespace daily
