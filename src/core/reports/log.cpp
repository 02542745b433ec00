#include "core/reports/log.h"

#include "base/text.h"
#include "core/services/project_context.h"

namespace core {

#ifdef DEV_LOG
bool ELog::IsLog(std::string_view tag) {
  const ELog* log = ProjectContext::GetInstance<ELog>();
  return log && log->IsLogEnabled(tag);
}
#endif

void LogLongStr(std::string_view longStr, std::string_view prefixTag, std::size_t logLength) {
  if (logLength == 0) throw std::invalid_argument("logLength");
  const std::u32string text = base::ToCodePoints(longStr);
  for (std::size_t start = 0, partNumber = 1; start < text.size(); start += logLength, ++partNumber)
    base::LogInfo(prefixTag, base::Format("{0} part{1}: {2}", prefixTag, partNumber,
                                          base::ToUtf8(text.substr(start, logLength))));
}

}  // namespace core
