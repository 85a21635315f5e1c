#include "interface/media/handling.h"

#include "engine/core/errors.h"
#include "engine/core/log.h"

void handling::LogFailureOf(const std::function<void()>& work) {
  try {
    work();
  } catch (const std::exception& failure) {
    const auto* error = dynamic_cast<const Error*>(&failure);
    Log::Error(failure.what());
    Log::Error(error ? error->trace : "");
    throw;
  }
}
