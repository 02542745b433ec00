#include "platform/simulated_device/native_text.h"

#include "core/services/project_context.h"
#include "engine/scene/node.h"
#include "engine/text/text.h"

namespace platform {

void NativeText::SetKey(std::string key) {
  _key = std::move(key);
  const auto* texts = core::ProjectContext::GetInstance<INativeTexts>();
  auto* text = node().Get<engine::Text>();
  if (!texts || !text || _key.empty()) return;
  text->SetText(texts->Find(_key));
  if (texts->IsRightToLeft() && text->GetAlignX() == engine::AlignX::Left)
    text->SetAlign(engine::AlignX::Right, text->GetAlignY());
}

}  // namespace platform
