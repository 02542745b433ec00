/*
 * Links each component class to the text under which the engine's type list knows it. The text is
 * independent of the C++ name, so renaming a class here doesn't rename it for layouts.
 */
#include "platform/platform_types.h"

#include "platform/ads/banner_rect_handler.h"
#include "platform/simulated_device/native_sheet.h"
#include "platform/simulated_device/native_text.h"
#include "platform/views/root_canvas.h"
#include "platform/views/zendesk_counter.h"

namespace platform {

void RegisterPlatformTypes(engine::Types& types) {
  types.Add<BannerRectHandler>("BannerRectHandler");
  types.Add<NativeSheet>("NativeSheet");
  types.Add<NativeText>("NativeText");
  types.Add<NativeMirroring>("NativeMirroring");
  types.Add<RootCanvas>("RootCanvas");
  types.Add<ZendeskCounter>("ZendeskCounter");
}

}  // namespace platform
