// The support service stores the files that players send to customer support, in a separate folder for each
// user.
#include "servers/services.h"

namespace servers {

Answer ServeSupport(Call& call) {
  Need(call.method == Method::Put, "files can only be put here", 405);
  call.NeedHeaders({"x-vard-eaid", "user-agent"});
  Need(call.NeedNumber("x-vard-file-size") == std::ssize(call.body), "the file is not as long as announced");
  const std::string user = call.NeedHeader("x-vard-euid");
  const std::string name = call.path.empty() ? "" : call.path.substr(1);
  const auto isPlain = [](const std::string& part) {
    return !part.empty() && !part.starts_with('.') && part.find('/') == std::string::npos;
  };
  const auto file = base::JoinPathSafely(call.stateFolder, user + "/" + name);
  Need(file && isPlain(user) && isPlain(name), "no such file can exist");
  Need(base::WriteFileSafely(*file, call.body), "the file cannot be written", 507);
  return {};
}

}  // namespace servers
