/*
 * Declares small handlers that a scene sets up entirely through their fields. The loading handlers
 * work in pairs of calls, where the end takes back what the start did. The failure handlers keep
 * no record of what they showed: they act on the objects in their fields, and most can be set back
 * through ResetExceptionState before the next try. Those that choose between several texts do so
 * in a TextFor, either their own or that of NetworkExceptionTexts.
 */
#pragma once
#include <vector>

#include "interface/media/request_handlers.h"
#include "kit/tweens/tweenable.h"

// Handlers of loading and of failures that only show and hide objects or write into a label. What
// isn't set is left out.

using SceneObjectRefs = std::vector<Ref<SceneObject>>;

// The "while" lists are turned round at the end of the load, but the "start" and "end" lists act
// once and aren't taken back. An object in showOnStartLoading thus stays shown after the load
// unless hideOnEndLoading or hideWhileLoading... names it too.
class ListShowHideLoadingHandler_Mono : public Component, public virtual ILoadingHandler {
 public:
  FIELDS(Component, showWhileLoading, hideWhileLoading, showOnStartLoading, hideOnStartLoading,
         showOnEndLoading, hideOnEndLoading)
  SceneObjectRefs showWhileLoading, hideWhileLoading, showOnStartLoading, hideOnStartLoading;
  SceneObjectRefs showOnEndLoading, hideOnEndLoading;
  Task<> OnStartLoading(CancellationToken token) override;
  Task<> OnEndLoading(CancellationToken token) override;  // also for a cancelled request
};
// The same six roles as in ListShowHideLoadingHandler_Mono, with one object for each.
class SimpleShowHideLoadingHandler_Mono : public Component, public virtual ILoadingHandler {
 public:
  FIELDS(Component, showWhileLoading, hideWhileLoading, showOnLoadingStart, hideOnLoadingStart,
         showOnLoadingEnd, hideOnLoadingEnd)
  Ref<SceneObject> showWhileLoading, hideWhileLoading, showOnLoadingStart, hideOnLoadingStart;
  Ref<SceneObject> showOnLoadingEnd, hideOnLoadingEnd;
  Task<> OnStartLoading(CancellationToken token) override;
  Task<> OnEndLoading(CancellationToken token) override;  // also for a cancelled request
};

// Both operations fail for a cancelled request.
class SimpleTextLoadingHandler_Mono : public Component, public virtual ILoadingHandler {
 public:
  FIELDS(Component, label, loadingText)
  Ref<SceneObject> label;
  LocalizeableStringValue loadingText;
  Task<> OnStartLoading(CancellationToken token) override;
  Task<> OnEndLoading(CancellationToken token) override;
};

class TweenableLoadingHandler_Mono : public Component, public virtual ILoadingHandler {
 public:
  FIELDS(Component, tweenable, dontWaitForTweeningOut)
  Ref<TweenableBase> tweenable;
  // If true, the request goes on while the object still moves out.
  bool dontWaitForTweeningOut = false;
  Task<> OnStartLoading(CancellationToken token) override;  // lets a move under way end first
  Task<> OnEndLoading(CancellationToken token) override;
};

// An exception handler that scene data can set back.
class ResettableExceptionHandler : public Component, public virtual IExceptionHandler {
 public:
  // Does nothing unless overridden, so a handler that leaves nothing behind, such as a popup, can
  // do without its own version.
  OPERATIONS(Component, ResetExceptionState)
  virtual void ResetExceptionState() {}
};

class Default_ShowHide_ExceptionHandler : public ResettableExceptionHandler {
 public:
  FIELDS(Component, showOnException)
  SceneObjectRefs showOnException;
  void HandleException(std::exception_ptr failure) override;
  void ResetExceptionState() override;
};
// Has no reset: what a failure showed and hid stays so until something else changes it.
class SimpleShowHideExceptionHandler_Mono : public Component, public virtual IExceptionHandler {
 public:
  FIELDS(Component, showOnException, hideOnException)
  Ref<SceneObject> showOnException, hideOnException;
  void HandleException(std::exception_ptr failure) override;
};
class SimpleShowHideExceptionHandlerFileMissingAdded_Mono : public ResettableExceptionHandler {
 public:
  FIELDS(Component, showOnException, showOnFileNotFoundException, clearLabelOnFileNotFoundException,
         hideOnException)
  Ref<SceneObject> showOnException, showOnFileNotFoundException, clearLabelOnFileNotFoundException;
  // Hidden for both kinds of failure. ResetExceptionState hides the two messages but doesn't show
  // this object again.
  Ref<SceneObject> hideOnException;
  void HandleException(std::exception_ptr failure) override;
  void ResetExceptionState() override;
};

class SimpleTextExceptionHandler_Mono : public ResettableExceptionHandler {
 public:
  FIELDS(Component, label, exceptionMessage)
  Ref<SceneObject> label;
  LocalizeableStringValue exceptionMessage;
  void HandleException(std::exception_ptr failure) override;  // not for a cancellation
  void ResetExceptionState() override;
};
// Writes into a label that is already visible, unlike SimpleTextExceptionHandler_Mono, which also
// shows and hides its label. A cancellation has a text of its own here and isn't passed over.
class LocalTextExceptionHandler_Mono : public ResettableExceptionHandler {
 public:
  FIELDS(Component, label, OnFileNotFoundException, OnOperationCancelledException,
         OnComponentNotFoundException, OnCategoryNotFoundException, OnUnknownException)
  Ref<SceneObject> label;
  LocalizeableStringValue OnFileNotFoundException, OnOperationCancelledException;
  LocalizeableStringValue OnComponentNotFoundException, OnCategoryNotFoundException,
      OnUnknownException;
  void HandleException(std::exception_ptr failure) override;
  void ResetExceptionState() override;

 private:
  // Refers to one of the fields above, so it is valid only as long as this component.
  const LocalizeableStringValue& TextFor(const std::exception_ptr& failure) const;
};
class NetworkTextExceptionHandler_Mono : public NetworkExceptionTexts {
 public:
  // Builds on NetworkExceptionTexts and not on Component, because that base has fields of its own,
  // the texts.
  FIELDS(NetworkExceptionTexts, label)
  OPERATIONS(Component, ResetExceptionState)
  Ref<SceneObject> label;
  // No override: NetworkExceptionTexts isn't a ResettableExceptionHandler, so the operation is
  // declared and named for scene data here.
  void ResetExceptionState();

 private:
  void Show(const std::string& text) override;
};

class SimplePopupExceptionHandler_Mono : public ResettableExceptionHandler {
 public:
  FIELDS(Component, popupMessage)
  LocalizeableStringValue popupMessage;
  void HandleException(std::exception_ptr failure) override;  // not for a cancellation
};
// Answers any failure, a cancellation included, by running a resetter. It tells the user nothing,
// so a message needs another handler beside it, for instance in an ExceptionHandlerList.
class ResetResetableExceptionHandler : public Component, public virtual IExceptionHandler {
 public:
  FIELDS(Component, resetable)
  IUIResetterContainer resetable;
  void HandleException(std::exception_ptr) override {
    if (resetable) resetable->ResetNow();
  }
};
