/*
 * Connects requests to the event system of a scene. Some components act on a request when
 * something happens: they start it, cancel it or show it as loading. Others report from it, as a
 * condition or as an event to listen to. The two result handlers stand at the far end of a request
 * and receive its value through HandleResult.
 */
#pragma once
#include <string>

#include "content/transfer/requests.h"
#include "kit/core/event_kit.h"

// What scene data does with requests and with their results.

class InvokeDataRequestStart : public InvokeableListener {
 public:
  FIELDS(InvokeableListener, dataRequest, waitTillfullyCancelledCurrentRequest)
  IDataRequestContainer dataRequest;
  // True lets the old run end before the new one starts; false starts the new one right after
  // cancelling.
  bool waitTillfullyCancelledCurrentRequest = true;
  void InvokeNow() override;
};
class CancelDataRequest : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, dataRequest)
  IDataRequestContainer dataRequest;
  void OnEventTriggered() override {
    if (dataRequest) dataRequest->CancelRequest();
  }
};
class SetDataRequestLoadingState : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, dataRequest)
  IDataRequestContainer dataRequest;
  void OnEventTriggered() override {
    if (dataRequest) dataRequest->SetToLoadingState();
  }
};

class IfWebrequestFinishedSuccefully : public MonoConditional {
 public:
  FIELDS(MonoConditional, dataRequest)
  IDataRequestContainer dataRequest;
  // With a DataRequest behind it this is false while a run is under way, even if an earlier one
  // succeeded.
  bool GetConditionalState() override { return dataRequest->FinishedSuccesfully(); }
};

class DataRequestEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, dataRequest)
  Kept<IDataRequestContainer> dataRequest;
  // The event alias below reads its event from this request, so it passes on that request's own
  // signal and keeps no state here.
  IDataRequest* Source() const { return dataRequest.Get().Get(); }
};
using OnDataRequestAlreadyFinishedSuccesfullyEvent =
    ForwardedEvent<DataRequestEvent, &IDataRequest::OnAlreadyFinishedSuccesfully>;

// Chooses one of two events by the value. A DataRequest<bool> without a processor hands over false
// and so ends in OnFail.
class DataRequestResultHandler_BoolResultInvokeables : public Component,
                                                       public virtual IRequestResultHandler<bool> {
 public:
  FIELDS(Component, OnFail, OnSucces)
  Ref<MonoEvent> OnFail, OnSucces;
  Task<> HandleResult(bool result, CancellationToken token) override;
};

// Shows a text and tells whether there was one.
class DataRequestResultHandler_DisplayString : public Component,
                                               public virtual IRequestResultHandler<std::string> {
 public:
  FIELDS(Component, displayableString, invokeOnGotData, invokeOnNoDataGotten, OnGotText, OnEmpty)
  Kept<IDisplayableContainer<std::string>> displayableString;
  // These are invoked directly, next to the events below: with a text invokeOnGotData and
  // OnGotText are used, without one the other pair.
  Kept<IInvokeableContainer> invokeOnGotData, invokeOnNoDataGotten;
  Ref<MonoEvent> OnGotText, OnEmpty;
  Task<> HandleResult(std::string result, CancellationToken token) override;
};
