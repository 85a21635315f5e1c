#pragma once
#include "engine/core/errors.h"

// What this app throws beside the engine's errors; handlers sort them by their class.

// A failure that may bring its own text for the user.
class ILocalizeableException {
 public:
  virtual ~ILocalizeableException() = default;
  virtual std::string GetLocalizedErrorMessage() const { return ""; }
};

#define LOCALIZEABLE_ERROR_KIND(Name)                        \
  class Name : public Error, public ILocalizeableException { \
   public:                                                   \
    using Error::Error;                                      \
  }

LOCALIZEABLE_ERROR_KIND(InvalidJWTTokenException);
LOCALIZEABLE_ERROR_KIND(EmptyDataGottenException);
LOCALIZEABLE_ERROR_KIND(NoInternetConnectionException);

ERROR_KIND(UrlDestinationNotFound, Error);  // the server has no such file
ERROR_KIND(HTTPErrorException, Error);      // any other answer that reports an error
ERROR_KIND(NetworkErrorException, Error);   // no answer, or one that can't be used
ERROR_KIND(ImageCropOutOfBoundsException, Error);
ERROR_KIND(ComponentNotFoundException, Error);
ERROR_KIND(CategoryNotFoundException, Error);

template <class Failure>
bool Is(const std::exception_ptr& failure) {
  try {
    if (failure) std::rethrow_exception(failure);
  } catch (const Failure&) {
    return true;
  } catch (...) {  // of another kind
  }
  return false;
}
