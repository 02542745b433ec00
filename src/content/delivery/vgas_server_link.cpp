/*
 * Reads the memory size and the screen size from the engine's device whenever a header value is
 * needed.
 */
#include "content/delivery/vgas_server_link.h"

#include "engine/device/device.h"

namespace content {

int DefaultRequestsHeadersProvider::RAM() const {
  return _device.memoryMegabytes;
}

std::string DefaultRequestsHeadersProvider::ScreenResolution() const {
  return std::to_string(_device.Width()) + "x" + std::to_string(_device.Height());
}

}  // namespace content
