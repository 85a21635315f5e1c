/*
 * Declares the receivers of a finished request, all called through HandleResult with the result
 * and the token. Some act on the scene themselves, others only choose between a "got data" and a
 * "no data" invokeable, and the list classes hand one result to many receivers. The templates hold
 * the flow for a result type, and short classes or aliases fix that type to a string. The last
 * part holds types for rows and addresses that are sorted by category.
 */
#pragma once
#include <string>
#include <vector>

#include "content/pointers/metadata.h"
#include "content/transfer/requests.h"
#include "engine/ui/scroll_view.h"
#include "interface/media/handling.h"
#include "kit/displays/instantiators.h"
#include "kit/values/categorized.h"
#include "localization/type_localizers.h"
#include "utilities/media/textures.h"

// What a request does with a text or a picture that it got. What isn't set is left out.

using ITextHandler = IRequestResultHandler<std::string>;

// Ignores the token, so the result of a cancelled request is logged too.
class LogStringResultHandler_Mono : public Component, public virtual ITextHandler {
 public:
  Task<> HandleResult(std::string result, CancellationToken token) override;
};

// Blanks alone count as no text.
class SimpleStringResultHandler_Mono : public Component, public virtual ITextHandler {
 public:
  FIELDS(Component, label, showIfEmptyResultElseHide, showIfNotEmptyResultElseHide, OnSetResult)
  Ref<SceneObject> label, showIfEmptyResultElseHide, showIfNotEmptyResultElseHide;
  Callbacks OnSetResult;  // a frame later
  Task<> HandleResult(std::string result, CancellationToken token) override;
};

// The text is ignored, even an empty one: its arrival is the signal to run the setter.
class UISetterStringResultHandler_Mono : public Component, public virtual ITextHandler {
 public:
  FIELDS(Component, setterContainer)
  IUISetterContainer setterContainer;
  Task<> HandleResult(std::string result, CancellationToken token) override;
};

// A page of notes, which opens at their end.
class NotesFileResultHandler : public Component, public virtual ITextHandler {
 public:
  FIELDS(Component, OnFileNotFound, notesPage, notesTextlabel, noNoteFoundDefaultText, setLayout,
         scrollRect)
  Ref<MonoEvent> OnFileNotFound;
  // notesPage has to be set, as SetPage uses it without a check; setLayout and scrollRect may stay
  // unset.
  Ref<SceneObject> notesPage, notesTextlabel;
  LocalizeableStringValue noNoteFoundDefaultText;
  Ref<IUISetter> setLayout;
  Ref<ScrollView> scrollRect;

  Task<> HandleResult(std::string result, CancellationToken token) override;
  void SetPage(const std::string& notes);
  void FileNotFound() { SetPage(""); }
  // Connects only if OnFileNotFound is set at this moment. An event that is set later counts from
  // the next enabling on.
  void OnEnable() override;
};

// Its text is the metadata file of a picture.
class FileMetadataResultHandler_ImageFileMetadata : public Component, public virtual ITextHandler {
 public:
  // Neither is sent for a cancelled request, a blank text or a text that gives no record, so a
  // listener can't count on getting one of them.
  FIELDS(Component, OnSucces, OnFail, ImageMetadataDisplayer)
  Ref<MonoEvent> OnSucces, OnFail;
  IDisplayableContainer<ImageFileMetadata> ImageMetadataDisplayer;
  Task<> HandleResult(std::string result, CancellationToken token) override;
};

class SimpleImageResultHandler_Mono : public Component,
                                      public virtual IRequestResultHandler<TexturePointer> {
 public:
  // A request that wasn't cancelled takes one of two ways: OnSucces and then
  // invokeAfterDsiplayTexture, or OnFailed and then invokeOnNoTextureGotten. Success means that a
  // living texture came, even if no container is set to display it.
  FIELDS(Component, textureDisplayableContainer, invokeAfterDsiplayTexture, invokeOnNoTextureGotten,
         OnSucces, OnFailed)
  IDisplayableContainer<TexturePointer> textureDisplayableContainer;
  IInvokeableContainer invokeAfterDsiplayTexture, invokeOnNoTextureGotten;
  Ref<MonoEvent> OnSucces, OnFailed;
  Task<> HandleResult(TexturePointer result, CancellationToken token) override;
};

// The derived class judges the result in GotData, and HandleResult invokes the matching target.
// The token plays no part, so a cancelled request invokes one as well.
template <class T>
class DataRequestResultHandler_GotDataInvoker : public Component,
                                                public virtual IRequestResultHandler<T> {
 public:
  FIELDS(Component, OnGotData, OnNODataGotten)
  IInvokeableContainer OnGotData, OnNODataGotten;
  virtual bool GotData(const T& result) = 0;
  Task<> HandleResult(T result, CancellationToken) override {
    handling::Invoke(GotData(result) ? OnGotData : OnNODataGotten);
    co_return;
  }
};
// Blanks count as data here: " " invokes OnGotData and only "" invokes OnNODataGotten.
// SimpleStringResultHandler_Mono treats both as empty.
class DataRequestResultHandler_GotDataInvoker_string
    : public DataRequestResultHandler_GotDataInvoker<std::string> {
 public:
  bool GotData(const std::string& result) override { return !result.empty(); }
};

// Both lists start all their handlers at once, and await none.
namespace handling {
// HandleResult takes its arguments by value, so each started task has its own result and token and
// doesn't depend on the references given here. Unset entries are skipped.
template <class T>
void StartAll(const std::vector<IRequestResultHandlerContainer<T>>& handlers, const T& result,
              const CancellationToken& token) {
  for (const auto& handler : handlers) {
    if (handler) handler->HandleResult(result, token).Forget();
  }
}
}  // namespace handling

// Its own task is over once the handlers are started, so awaiting it doesn't mean that they are
// done.
template <class T>
class ResultHandlerList_Mono : public Component, public virtual IRequestResultHandler<T> {
 public:
  FIELDS(Component, requestResultHandlers)
  std::vector<IRequestResultHandlerContainer<T>> requestResultHandlers;
  Task<> HandleResult(T result, CancellationToken token) override {
    handling::StartAll(requestResultHandlers, result, token);
    co_return;
  }
};
using StringResultHandlerList_Mono = ResultHandlerList_Mono<std::string>;

// Adds to the plain list an invokeable for each outcome. Example: "" is first given to all the
// handlers, then invokeOnNoDataGotten is invoked, perhaps while some handlers still run.
template <class T>
class DataRequestResultHandlerList : public Component, public virtual IRequestResultHandler<T> {
 public:
  FIELDS(Component, ResultHandlers, invokeOnGotData, invokeOnNoDataGotten)
  std::vector<IRequestResultHandlerContainer<T>> ResultHandlers;
  IInvokeableContainer invokeOnGotData, invokeOnNoDataGotten;
  Task<> HandleResult(T result, CancellationToken token) override {
    handling::StartAll(ResultHandlers, result, token);
    handling::Invoke(GenericUtilities::CheckNullOrEmpty(result) ? invokeOnNoDataGotten
                                                                : invokeOnGotData);
    co_return;
  }
};
using DataRequestResultHandlerList_string = DataRequestResultHandlerList<std::string>;

// Rows for results that come by category.
template <class T>
struct InstantiableCategorizedElementData {
  std::string _currentCategory;
  T _associatedData;
};
// Setup stores the data before it calls SetupElement, which has no argument and reads _data. A
// derived class fills its row there and needn't override Setup.
template <class T>
class InstantiableCategorizedElement
    : public InstantiableElementMono<InstantiableCategorizedElementData<T>> {
 public:
  void Setup(InstantiableCategorizedElementData<T> data) override {
    _data = std::move(data);
    SetupElement();
  }

 protected:
  virtual void SetupElement() = 0;
  InstantiableCategorizedElementData<T> _data;
};
class CategorizedTextInstantiator
    : public InstantiatorMono<InstantiableCategorizedElementData<std::string>> {};

class LocalizedCategorizedUrl : public CategorizedMono<Ref<PathLocalizer>> {
 public:
  struct CategorizedUrlItem : CategorizedItem<Ref<PathLocalizer>> {
    using CategorizedItem::CategorizedItem;
    std::string url;
  };
  // The inherited constructor takes just these two values, so url starts empty and has to be set
  // on the returned item.
  static CategorizedUrlItem CreateCategorizedItem(std::string categoryName,
                                                  Ref<PathLocalizer> item) {
    return {std::move(categoryName), std::move(item)};
  }
};

// Scene data may name these; they have no behaviour.
class CategorizedWikiImgInstantiableElement : public Component {};
class InvokeDataRequestConditional : public Component {};
struct IRequestStartHandler : virtual Interface {
  virtual bool CanStartRequest() = 0;
};
using IRequestStartHandlerContainer = Ref<IRequestStartHandler>;
