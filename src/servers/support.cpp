// Simulates the support service, which stores files that players send to customer support. Each user has a
// separate folder.
#include "servers/services.h"

namespace servers {

Response ServeSupport(Call& call) {
  Require(call.method == Method::Put, "files can only be put here", 405);
  call.RequireHeaders({"x-vard-eaid", "user-agent"});
  Require(call.RequireNumberHeader("x-vard-file-size") == std::ssize(call.body),
          "the file is not as long as announced");
  const std::string user = call.RequireHeader("x-vard-euid");
  const std::string name = call.path.empty() ? "" : call.path.substr(1);
  const auto isPlainName = [](const std::string& text) {
    return !text.empty() && !text.starts_with('.') && text.find('/') == std::string::npos;
  };
  const auto file = base::JoinPathSafely(call.stateFolder, user + "/" + name);
  Require(file && isPlainName(user) && isPlainName(name), "no such file can exist");
  Require(base::WriteFileSafely(*file, call.body), "the file cannot be written", 507);
  return {};
}

}  // namespace servers
