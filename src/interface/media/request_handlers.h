/*
 * Declares the components that stand between a request and the user. A request reaches them
 * through two interfaces: ILoadingHandler, whose start and end are tasks, and IExceptionHandler,
 * which gets the failure as an exception_ptr and gives back nothing to wait for. The two list
 * classes pass a call on to further handlers, so that one request can drive several. The others
 * aim at one kind of target, such as events, invokeables, popups or scene objects, and
 * NetworkExceptionTexts leaves the showing of its text to derived classes.
 */
#pragma once
#include <string>
#include <vector>

#include "content/transfer/requests.h"
#include "interface/popups/loading_screens.h"
#include "kit/core/event_kit.h"
#include "localization/type_localizers.h"

// How requests tell the user that they load, and that they failed. What isn't set is left out.

class LoadingHandlerList : public Component, public virtual ILoadingHandler {
 public:
  // Names the field for scene data. This list and the declaration have to agree, so a rename
  // changes both.
  FIELDS(Component, loadingHandlerContainers)
  Kept<std::vector<ILoadingHandlerContainer>> loadingHandlerContainers;
  // All are started at once, and none is awaited.
  Task<> OnStartLoading(CancellationToken token) override;
  // Nobody awaited the start, so a handler may still be busy with it when its end is called.
  Task<> OnEndLoading(CancellationToken token) override;
};

class LoadingHandler_Events : public Component, public virtual ILoadingHandler {
 public:
  FIELDS(Component, onStartLoadingEvent, onEndLoadingEvent)
  Ref<MonoEvent> onStartLoadingEvent, onEndLoadingEvent;
  Task<> OnStartLoading(CancellationToken token) override;
  Task<> OnEndLoading(CancellationToken token) override;
};

class LoadingHandler_Invokeables : public Component, public virtual ILoadingHandler {
 public:
  FIELDS(Component, OnStartLoadingInvokeable, OnEndLoadingInvokeable)
  Kept<IInvokeableContainer> OnStartLoadingInvokeable, OnEndLoadingInvokeable;
  Task<> OnStartLoading(CancellationToken token) override;
  Task<> OnEndLoading(CancellationToken token) override;
};

class SimpleFullScreenLoadingHandler_Mono : public Component, public virtual ILoadingHandler {
 public:
  FIELDS(Component, stringValue)
  LocalizeableStringValue stringValue;
  Task<> OnStartLoading(CancellationToken token) override;
  Task<> OnEndLoading(CancellationToken token) override;

 private:
  Ref<LoadingScreen<std::string>> loadingScreen_;
  // Flags and not counts: they describe one load at a time, and two loads that overlap can't be
  // told apart by them.
  bool isLoading_ = false, isMovingIn_ = false;
};

// Copies of an exception_ptr refer to the same exception, so each handler can examine the failure
// without using it up for the next.
class ExceptionHandlerList : public Component, public virtual IExceptionHandler {
 public:
  FIELDS(Component, exceptionHandlerContainers)
  Kept<std::vector<IExceptionHandlerContainer>> exceptionHandlerContainers;
  void HandleException(std::exception_ptr failure) override;
};

class ExceptionHandlerPopup : public Component, public virtual IExceptionHandler {
 public:
  FIELDS(Component, popupMessageDefault)
  LocalizeableStringValue popupMessageDefault;
  void HandleException(std::exception_ptr failure) override;
};

class ExceptionHandler_DisplayExceptionString : public Component, public virtual IExceptionHandler {
 public:
  FIELDS(Component, displayableString)
  Kept<IDisplayableContainer<std::string>> displayableString;
  void HandleException(std::exception_ptr failure) override;
};

class ExceptionHandler_Invokeable : public Component, public virtual IExceptionHandler {
 public:
  FIELDS(Component, invokeOnExceptionGotten)
  Kept<IInvokeableContainer> invokeOnExceptionGotten;
  void HandleException(std::exception_ptr failure) override;
};

// One target for each kind of failure; the default for other kinds and for those without a target.
class ExceptionHandler_Events : public Component, public virtual IExceptionHandler {
 public:
  FIELDS(Component, defaultEvent, onFileNotFoundOrEmptyEvent, onNetworkingErrorsEvent,
         onCancelledEvent, onHttpErrorsEvent)
  Ref<MonoEvent> defaultEvent, onFileNotFoundOrEmptyEvent, onNetworkingErrorsEvent;
  Ref<MonoEvent> onCancelledEvent, onHttpErrorsEvent;
  // Example: a cancellation goes to onCancelledEvent, or to defaultEvent if that one isn't set.
  void HandleException(std::exception_ptr failure) override;
};
// Has the same five targets as ExceptionHandler_Events, but as invokeables.
class ExceptionHandler_NetworkingExceptionInvokeables : public Component,
                                                        public virtual IExceptionHandler {
 public:
  FIELDS(Component, defaultInvokeable, onFileNotFoundInvokeable, onNetworkingErrors,
         onCancelledInvokeable, onHttpErrorsInvokeable)
  Kept<IInvokeableContainer> defaultInvokeable, onFileNotFoundInvokeable, onNetworkingErrors;
  Kept<IInvokeableContainer> onCancelledInvokeable, onHttpErrorsInvokeable;
  void HandleException(std::exception_ptr failure) override;
};
class ExceptionHandler_ShowHide : public Component, public virtual IExceptionHandler {
 public:
  FIELDS(Component, defaultSceneObject, onFileNotFoundOrEmptySceneObject,
         onNetworkingErrorsSceneObject, onCancelledSceneObject, onHttpErrorsSceneObject)
  Ref<SceneObject> defaultSceneObject;  // once shown, it stays
  Ref<SceneObject> onFileNotFoundOrEmptySceneObject, onNetworkingErrorsSceneObject;
  Ref<SceneObject> onCancelledSceneObject, onHttpErrorsSceneObject;
  void HandleException(std::exception_ptr failure) override;
};

// Base of those with a text for each kind of failure, which they tell apart more finely.
class NetworkExceptionTexts : public Component, public virtual IExceptionHandler {
 public:
  FIELDS(Component, OnOperationCancelledException, OnMisformedUrlException, OnNoInternetException,
         OnHttpErrorException, OnNetworkErrorException, OnComponentNotFoundException,
         OnCategoryNotFoundException, OnUnknownException)
  LocalizeableStringValue OnOperationCancelledException, OnMisformedUrlException;
  LocalizeableStringValue OnNoInternetException, OnHttpErrorException, OnNetworkErrorException;
  LocalizeableStringValue OnComponentNotFoundException, OnCategoryNotFoundException;
  LocalizeableStringValue OnUnknownException;
  void HandleException(std::exception_ptr failure) override;

 private:
  // Private, yet overridden below: a derived class says how a text is shown, while the calls to it
  // stay in this class.
  virtual void Show(const std::string& text) = 0;
  // Hands out a reference and no copy, so the result is for use at once and not for keeping.
  const LocalizeableStringValue& TextFor(const std::exception_ptr& failure) const;
};
class NetworkPopupExceptionHandler_Mono : public NetworkExceptionTexts {
 public:
  // A popup leaves nothing to set back, but with this operation scene data can call the reset here
  // as it does on NetworkTextExceptionHandler_Mono.
  OPERATIONS(Component, ResetExceptionState)
  void ResetExceptionState() {}

 private:
  void Show(const std::string& text) override;
};
