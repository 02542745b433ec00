#include "servers/frame/servers.h"

#include "base/gzip.h"
#include "base/number_text.h"
#include "base/runtime.h"
#include "base/scope.h"
#include "base/text.h"
#include "servers/services.h"

namespace servers {

namespace {
std::string Unescape(std::string_view text) {
  std::string unescaped;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '%') {
      unescaped += text[i];
      continue;
    }
    const std::string_view digits = text.substr(i + 1, 2);
    const auto code = base::ParseExactNumber<std::uint8_t>(digits, 16);
    Require(code && digits.size() == 2, "the address is malformed");
    unescaped += static_cast<char>(*code);
    i += 2;
  }
  return unescaped;
}

void ParseAddress(Call& call, std::string_view address) {
  Require(address.find_first_of(" \t\r\n") == std::string_view::npos, "the address is malformed");
  const std::size_t questionMark = address.find('?');
  call.path = Unescape(address.substr(0, questionMark));
  if (questionMark == std::string_view::npos) return;
  const std::string query = base::Replace(std::string(address.substr(questionMark + 1)), "+", "%20");
  for (const std::string& parameter : base::Split(query, '&')) {
    const std::size_t equalsSign = parameter.find('=');
    call.query.emplace(Unescape(parameter.substr(0, equalsSign)),
                       equalsSign == std::string::npos ? "" : Unescape(parameter.substr(equalsSign + 1)));
  }
}

void DecompressBody(Call& call, std::uint64_t maxBodySize) {
  const std::string encoding = call.Header("Content-Encoding");
  if (encoding.empty()) return;
  Require(encoding == "gzip", "gzip is the only supported encoding", UnsupportedContentType);
  auto body = base::Decompress(call.body, maxBodySize);
  Require(body.has_value(), "the body is too large, or isn't valid gzip data");
  call.body = *std::move(body);
}
}  // namespace

std::string_view Servers::GetServiceName(std::string_view address) {
  return address.starts_with('/') ? address.substr(1, address.find_first_of("/?", 1) - 1) : "";
}

Response Servers::Serve(engine::SentRequest request, base::DateTime now) const {
  const Service* service = FindService(GetServiceName(request.address));
  if (!service || !service->serve) return NotFound();
  Call call{.method = request.method,
            .headers = std::move(request.headers),
            .body = std::move(request.body),
            .now = now,
            .serviceSettings = _settings.serviceSettings,
            .files = _files,
            .root = _settings.root,
            .stateFolder = _settings.stateFolder / service->name};
  try {
    Require(call.body.size() <= service->maxBodySize, "the body is too large", BodyTooLarge);
    ParseAddress(call, std::string_view(request.address).substr(1 + service->name.size()));
    DecompressBody(call, service->maxBodySize);
    return service->serve(call);
  } catch (const RequestError& error) {
    base::LogWarning("Servers", request.address + ": " + error.reason);
    return TextResponse(error.reason, error.status);
  } catch (...) {
    base::LogCurrentException("Servers " + request.address);
    return TextResponse("internal error", InternalError);
  }
}

}  // namespace servers
