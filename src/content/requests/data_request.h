/*
 * Defines the request in two layers and its counterpart for scenes. The untyped base owns the
 * flow, with cancelling, loading display and success state, and calls GetAndHandle for the one
 * step that needs the type. The typed class asks the processor there and passes the value to the
 * result handler. DataRequest_Mono builds such a request from its fields on first use and forwards
 * calls to it, so the state of the runs lives in that inner object.
 */
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "content/pointers/file_pointers.h"
#include "content/transfer/requests.h"
#include "engine/scene/scene_object.h"
#include "utilities/data/lists.h"

// Runs one request with its four pieces, of which any may be missing: shows that it loads, gets the
// value, hands it on, reports a failure. DataRequest<> does what doesn't depend on the value.
template <class T = void>
class DataRequest;

template <>
class DataRequest<void> : public Object, public virtual IDataRequest {
 public:
  DataRequest(IExceptionHandlerContainer exceptionHandler, ILoadingHandlerContainer loadingHandler,
              Ref<SceneObject> associatedGo)
      : exceptionHandler_(std::move(exceptionHandler)),
        loadingHandler_(std::move(loadingHandler)),
        associatedGo_(std::move(associatedGo)),
        hasAssociatedGo_(associatedGo_) {}

  bool onlyRunSuccesfullyOnce = false;                  // for each language
  std::vector<std::function<Task<>()>> OnStartLoading;  // the last one is awaited

  Task<> StartRequest() override;
  Task<> WaitTillCancelledCurrentRequestThenStartNewRequest() override;
  void CancelRequest() override;
  void SetDebuggingIdentifier(const std::string& identifier) override { identifier_ = identifier; }
  // Turns false again as soon as a new run begins, so it speaks of the latest run and not of
  // whether there ever was a success.
  bool FinishedSuccesfully() override { return finishedSuccesfully_; }
  void SetToLoadingState() override;

 private:
  // False means that no value came, which ends the run without a report. A failure has to be
  // thrown to reach the exception handler.
  virtual Task<bool> GetAndHandle(CancellationToken token) = 0;  // whether there was a value
  Task<> Run(CancellationToken token);
  void Report(const std::exception_ptr& failure) const;

  IExceptionHandlerContainer exceptionHandler_;
  ILoadingHandlerContainer loadingHandler_;
  Ref<SceneObject> associatedGo_;  // must be active for a success
  // Must stay declared after associatedGo_: members are initialized in the order of declaration,
  // and this one is read from the member because the constructor's parameter has been moved away.
  bool hasAssociatedGo_;
  // Empty before the first start and after a cancel.
  std::optional<CancellationSource> tokenSource_;
  bool busy_ = false, finishedSuccesfully_ = false;
  // The language has a meaning only while finishedSuccesfully_ is true.
  std::string identifier_, finishedSuccesfullyLanguageISO_;
};

template <class T>
class DataRequest : public DataRequest<> {
 public:
  DataRequest(IRequestResultHandlerContainer<T> requestResultHandler,
              IExceptionHandlerContainer exceptionHandler, ILoadingHandlerContainer loadingHandler,
              IRequestProcessorContainer<T> requestProcessor, Ref<SceneObject> associatedGo)
      : DataRequest<>(std::move(exceptionHandler), std::move(loadingHandler),
                      std::move(associatedGo)),
        requestResultHandler_(std::move(requestResultHandler)),
        requestProcessor_(std::move(requestProcessor)) {}

  static bool IsWebrequestResultValid(const T& result) {  // an empty text is
    // For a bool the value is itself the outcome, so a processor that answers false leaves the
    // request unsuccessful.
    if constexpr (std::is_same_v<T, bool>) return result;
    return !GenericUtilities::IsAbsent(result);
  }

 private:
  Task<bool> GetAndHandle(CancellationToken token) override {
    T result{};
    const bool isAsked = !token.IsCancelled() && requestProcessor_;
    if (isAsked) result = co_await requestProcessor_->ProcessRequest(token);
    // Has to be worked out before the result is moved into the handler below.
    const bool isValid = isAsked && IsWebrequestResultValid(result);
    // The handler is called without a valid value too, so that it can show that there is none. If
    // there is no processor it gets T{}, for instance false or an empty text. It isn't called when
    // the processor throws or the token is cancelled.
    if (!token.IsCancelled() && requestResultHandler_) {
      co_await requestResultHandler_->HandleResult(std::move(result), token);
    }
    co_return isValid;
  }

  IRequestResultHandlerContainer<T> requestResultHandler_;
  IRequestProcessorContainer<T> requestProcessor_;
};

// The same in a scene. It never starts by itself, and takes its pieces when it is first used.
template <class T>
class DataRequest_Mono : public Component, public virtual IDataRequest {
 public:
  FIELDS(Component, loadingHandlerContainer, exceptionHandlerContainer, requestProcessorContainer,
         requestResultHandlerContainer, onlyRunSuccesfullyOnce)
  OPERATIONS(Component, InvokeStartRequest,
             InvokeWaitTillCancelledCurrentRequestThenStartNewRequest, CancelRequest)
  ILoadingHandlerContainer loadingHandlerContainer;
  IExceptionHandlerContainer exceptionHandlerContainer;
  IRequestProcessorContainer<T> requestProcessorContainer;
  IRequestResultHandlerContainer<T> requestResultHandlerContainer;
  bool onlyRunSuccesfullyOnce = false;

  Task<> StartRequest() override {
    Log::Info("start request");
    return Request().StartRequest();
  }
  Task<> WaitTillCancelledCurrentRequestThenStartNewRequest() override {
    return Request().WaitTillCancelledCurrentRequestThenStartNewRequest();
  }
  void InvokeStartRequest() { StartRequest().Forget(); }
  void InvokeWaitTillCancelledCurrentRequestThenStartNewRequest() {
    WaitTillCancelledCurrentRequestThenStartNewRequest().Forget();
  }
  // Doesn't go through Request(), as there is nothing to cancel before the first use and creating
  // the request would fix its pieces too early.
  void CancelRequest() override {
    if (dataLoadRequest_) dataLoadRequest_->CancelRequest();
  }
  // This counts as a first use: it creates the request, so the fields should be set before it.
  void SetDebuggingIdentifier(const std::string& identifier) override {
    Request().SetDebuggingIdentifier(identifier);
  }
  bool FinishedSuccesfully() override {
    return dataLoadRequest_ && dataLoadRequest_->FinishedSuccesfully();
  }
  // Uses the field directly, so the loading state can be shown before a request exists and without
  // creating one.
  void SetToLoadingState() override {
    if (loadingHandlerContainer) loadingHandlerContainer->OnStartLoading({}).Forget();
  }

 private:
  // Creates the request once and keeps it, which preserves its success state and token source
  // between calls.
  DataRequest<T>& Request() {
    if (!dataLoadRequest_) dataLoadRequest_ = CreateInstanceOfDataLoadRequest();
    return *dataLoadRequest_;
  }
  // Passes the component's own object as the associated one, so a run that ends while that object
  // is inactive isn't a success.
  std::shared_ptr<DataRequest<T>> CreateInstanceOfDataLoadRequest() {
    const auto request = std::make_shared<DataRequest<T>>(
        requestResultHandlerContainer, exceptionHandlerContainer, loadingHandlerContainer,
        requestProcessorContainer, object);
    // Copied once, so changing the component's flag after the first use has no effect on the
    // request.
    request->onlyRunSuccesfullyOnce = onlyRunSuccesfullyOnce;
    // The inner request raises its own event, which listeners of this component don't see. The
    // trigger passes it on to the component's event.
    request->OnAlreadyFinishedSuccesfully()
        .template Add<&DataRequest_Mono::OnAlreadyFinishedSuccesfullyTrigger>(this);
    return request;
  }
  void OnAlreadyFinishedSuccesfullyTrigger() {
    Log::Info("trigger on finished succesfully already mono datareuqew");
    OnAlreadyFinishedSuccesfully()();
  }

  std::shared_ptr<DataRequest<T>> dataLoadRequest_;
};
using BoolDataRequest_Mono = DataRequest_Mono<bool>;
using StringDataRequest_Mono = DataRequest_Mono<std::string>;
using CategorizedStringDataRequest_Mono =
    DataRequest_Mono<std::shared_ptr<ICategorized<std::string>>>;
using TextureDataRequest_Mono = DataRequest_Mono<TexturePointer>;
using FilePointerListsDataRequest_Mono =
    DataRequest_Mono<std::shared_ptr<SelectionObjectFilePointerList>>;
