// Simulates the CDN from which clients download files.
#include "servers/services.h"

namespace servers {

Response ServeFiles(Call& call) {
  Require(call.method == Method::Get || call.method == Method::Head, "only GET and HEAD are supported",
          MethodNotAllowed);
  const auto file = call.path.empty() ? std::nullopt : call.files.Find(call.path.substr(1));
  if (!file) return NotFound();
  return call.RespondIfChanged({.headers = {{"Content-Type", "application/octet-stream"}}, .file = *file});
}

}  // namespace servers
