/*
 * Sorts a captured failure into a FailureKind by throwing it again and letting the catch clauses
 * tell its type, since an exception_ptr can't be asked for it directly.
 */
#include "content/transfer/requests.h"

#include "utilities/data/exceptions.h"

FailureKind KindOf(const std::exception_ptr& failure) {
  // Rethrowing a null pointer is undefined, so null is answered first.
  if (!failure) return FailureKind::Other;
  try {
    std::rethrow_exception(failure);
  } catch (const OperationCancelled&) {
    return FailureKind::Cancelled;
  } catch (const UrlDestinationNotFound&) {
    return FailureKind::FileMissing;
  } catch (const FileNotFound&) {
    return FailureKind::FileMissing;
  } catch (const NoInternetConnectionException&) {
    return FailureKind::Networking;
  } catch (const NetworkErrorException&) {
    return FailureKind::Networking;
  } catch (const HTTPErrorException&) {
    return FailureKind::Http;
  } catch (const MalformedAddress&) {
    return FailureKind::Http;
  } catch (...) {
    return FailureKind::Other;
  }
}
