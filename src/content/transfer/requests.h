#pragma once
#include <exception>
#include <string>

#include "engine/core/task.h"
#include "kit/core/interfaces.h"

class HttpForm;

// What a request for content is put together from.

// Gets the value, from a file or a server. It fails, or ends early once the token is cancelled.
template <class T>
struct IRequestProcessor : virtual Interface {
  virtual Task<T> ProcessRequest(CancellationToken token) = 0;
};

// Shows the value or hands it on. Nothing was found if it is the default of its type.
template <class T>
struct IRequestResultHandler : virtual Interface {
  virtual Task<> HandleResult(T result, CancellationToken token) = 0;
};

// Shows that something loads. An end can come twice, or without a start.
struct ILoadingHandler : virtual Interface {
  virtual Task<> OnStartLoading(CancellationToken token) = 0;
  virtual Task<> OnEndLoading(CancellationToken token) = 0;
};

struct IExceptionHandler : virtual Interface {
  virtual void HandleException(std::exception_ptr failure) = 0;
};

struct IGotForm : virtual Interface {
  virtual HttpForm GetForm() = 0;
};

// A request that can be run again and again.
struct IDataRequest : virtual Interface {
  virtual Task<> StartRequest() = 0;  // ends well whatever comes of it
  // The last call wins: it cancels the run before it and starts when that one has let go.
  virtual Task<> WaitTillCancelledCurrentRequestThenStartNewRequest() = 0;
  virtual void CancelRequest() = 0;
  virtual void SetDebuggingIdentifier(const std::string& identifier) = 0;  // its name in the log
  virtual bool FinishedSuccesfully() = 0;                                  // the last run
  virtual void SetToLoadingState() = 0;                                    // without running
  Event<>& OnAlreadyFinishedSuccesfully() { return onAlreadyFinishedSuccesfully_; }

 private:
  Event<> onAlreadyFinishedSuccesfully_;
};

template <class T>
using IRequestProcessorContainer = Ref<IRequestProcessor<T>>;
template <class T>
using IRequestResultHandlerContainer = Ref<IRequestResultHandler<T>>;
using ILoadingHandlerContainer = Ref<ILoadingHandler>;
using IExceptionHandlerContainer = Ref<IExceptionHandler>;
using IGotFormContainer = Ref<IGotForm>;
using IDataRequestContainer = Ref<IDataRequest>;

// How a failure is told to the user.
enum class FailureKind { Cancelled, FileMissing, Networking, Http, Other };
FailureKind KindOf(const std::exception_ptr& failure);
