#include "platform/platform_types.h"

#include "platform/ads_manager.h"
#include "platform/native/native_sheet.h"
#include "platform/root_canvas.h"
#include "platform/zendesk_counter.h"

namespace platform {

void RegisterPlatformTypes(engine::Types& types) {
  types.Add<BannerRectHandler>("BannerRectHandler");
  types.Add<NativeSheet>("NativeSheet");
  types.Add<RootCanvas>("RootCanvas");
  types.Add<ZendeskCounter>("ZendeskCounter");
}

}  // namespace platform
