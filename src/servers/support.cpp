// Simulates the support service, which stores the files that players send to customer support, in one folder
// per user.
#include "servers/services.h"

namespace servers {

Response ServeSupportUploads(Call& call) {
  Require(call.method == Method::Put, "only PUT is supported", MethodNotAllowed);
  call.RequireHeaders({"x-vard-eaid", "user-agent"});
  Require(call.RequireNumberHeader("x-vard-file-size") == std::ssize(call.body),
          "the file size doesn't match x-vard-file-size");
  const std::string user = call.RequireHeader("x-vard-euid");
  const std::string name = call.path.empty() ? "" : call.path.substr(1);
  const auto isPlainName = [](const std::string& text) {
    return !text.empty() && !text.starts_with('.') && text.find('/') == std::string::npos;
  };
  const auto file = base::JoinPathSafely(call.stateFolder, user + "/" + name);
  Require(file && isPlainName(user) && isPlainName(name), "the user id or the file name is invalid");
  Require(base::WriteFileSafely(*file, call.body), "could not write the file", DiskFull);
  return {};
}

}  // namespace servers
