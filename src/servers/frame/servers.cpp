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
  std::string plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '%') {
      plain += text[i];
      continue;
    }
    const std::string_view digits = text.substr(i + 1, 2);
    const auto code = base::ParseExactNumber<std::uint8_t>(digits, 16);
    Need(code && digits.size() == 2, "the address is malformed");
    plain += static_cast<char>(*code);
    i += 2;
  }
  return plain;
}

void ReadAddress(Call& call, std::string_view address) {
  Need(address.find_first_of(" \t\r\n") == std::string_view::npos, "the address is malformed");
  const std::size_t mark = address.find('?');
  call.path = Unescape(address.substr(0, mark));
  if (mark == std::string_view::npos) return;
  for (const std::string& pair :
       base::Split(base::Replace(std::string(address.substr(mark + 1)), "+", "%20"), '&')) {
    const std::size_t equals = pair.find('=');
    call.query.emplace(Unescape(pair.substr(0, equals)),
                       equals == std::string::npos ? "" : Unescape(pair.substr(equals + 1)));
  }
}

void Unpack(Call& call, std::uint64_t largestBody) {
  const std::string encoding = call.Header("Content-Encoding");
  if (encoding.empty()) return;
  Need(encoding == "gzip", "only gzip is understood", 415);
  auto body = base::Decompress(call.body, largestBody);
  Need(body.has_value(), "the body is no gzip, or too large");
  call.body = *std::move(body);
}
}  // namespace

std::string_view Servers::ServiceOf(std::string_view address) {
  return address.starts_with('/') ? address.substr(1, address.find_first_of("/?", 1) - 1) : "";
}

Answer Servers::Serve(engine::SentRequest request, base::DateTime now) const {
  const Service* service = FindService(ServiceOf(request.address));
  if (!service || !service->serve) return NotFound();
  Call call{.method = request.method,
            .headers = std::move(request.headers),
            .body = std::move(request.body),
            .now = now,
            .offer = _settings.offer,
            .files = _files,
            .root = _settings.root,
            .stateFolder = _settings.stateFolder / service->name};
  try {
    Need(call.body.size() <= service->largestBody, "the body is too large", 413);
    ReadAddress(call, std::string_view(request.address).substr(1 + service->name.size()));
    Unpack(call, service->largestBody);
    return service->serve(call);
  } catch (const Refusal& refusal) {
    base::LogWarning("Servers", request.address + ": " + refusal.reason);
    return TextAnswer(refusal.reason, refusal.status);
  } catch (...) {
    base::LogCurrentException("Servers " + request.address);
    return TextAnswer("the service has failed", 500);
  }
}

}  // namespace servers
