#include "platform/simulated_device/native_text.h"

#include "core/services/project_context.h"
#include "engine/scene/node.h"
#include "engine/text/text.h"

namespace platform {

void NativeText::OnCreate() {
  const auto* texts = core::ProjectContext::GetInstance<INativeTexts>();
  auto* text = node().Get<engine::Text>();
  if (texts && text && !_key.empty()) text->SetText(texts->Find(_key));
}

void NativeMirroring::OnCreate() {
  const auto* texts = core::ProjectContext::GetInstance<INativeTexts>();
  if (texts && texts->IsRightToLeft()) node().SetScale({-1, 1});
}

}  // namespace platform
