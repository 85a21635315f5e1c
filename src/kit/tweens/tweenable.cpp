/*
 * Runs the life of a move: TweenVoid checks whether it may start, BeginMove prepares and announces
 * it, RunMove waits for MoveValue, and EndMove sets the end value and tells of the arrival. Snaps
 * and scrubs meet in SetNormalizedTweenValue instead. Handlers of the events may start another
 * move or snap at once, so each move keeps the number that it got from move_, and code that goes
 * on after an event or a wait compares the two first.
 */
#include "kit/tweens/tweenable.h"

#include "engine/core/log.h"

bool TweenableBase::CanTween(bool in) const {
  if (!AllowedToTween()) return false;
  // With skipIfAlreadyTweening, a request for the end it stands at or heads for is refused;
  // turning round halfway is allowed.
  return !skipIfAlreadyTweening || (state_ != Settled(in) && state_ != Tweening(in));
}

void TweenableBase::TweenVoid(bool in) {
  if (!AllowedToTween()) {
    if (in) Log::Info("not allowed to tween in: " + object->name);
    return;
  }
  if (!CanTween(in)) return;
  const int move = BeginMove(in);
  // A different number means that a handler of the start event has replaced this move. If the
  // routine can't be started, the snap keeps the state from hanging in a move that nobody runs.
  if (move == move_ && !StartRoutine(RunMove(in, move))) HardSetTween(in);
}

Task<> TweenableBase::TweenAsync(bool in, CancellationToken token) {
  if (!AllowedToTween()) co_return;
  if (!CanTween(in)) {
    if (in) Log::Info("not can in to tween in: " + object->name);
    co_return;
  }
  if (token.IsCancelled()) co_return;
  TweenVoid(in);
  while (state_ == Tweening(in) && !token.IsCancelled()) co_await NextFrame{};
  // Still moving here means that the token was cancelled. The value then stays where it is and no
  // end event comes, but the state counts as arrived.
  if (state_ != Tweening(in)) co_return;
  StopMove();
  state_ = Settled(in);
}

int TweenableBase::BeginMove(bool in) {
  StopMove();
  state_ = State::None;
  const int move = move_;
  if (!initialized_) Initialize();
  // Comes before the event, so that what handlers do to the property does not alter the starting
  // point.
  TakeStartValue(in);
  Raise(in ? TweenableEventType::StartTweenIn : TweenableEventType::StartTweenOut);
  if (move == move_) {
    state_ = Tweening(in);
    isMoving_ = true;
  }
  return move;
}

Routine TweenableBase::RunMove(bool in, int move) {
  co_await StartRoutine(MoveValue(in));
  EndMove(in, move);
}
Routine TweenableBase::MoveValue(bool) { co_return; }

void TweenableBase::EndMove(bool in, int move) {
  if (move != move_) return;
  // Cleared before the event: if a handler disables this component, OnDisable then finds nothing
  // to finish.
  isMoving_ = false;
  // A curve need not end at exactly 1, so the end is set outright.
  SetEndValue(in);
  Raise(in ? TweenableEventType::EndedTweenIn : TweenableEventType::EndedTweenOut);
  if (move == move_) state_ = Settled(in);
}

void TweenableBase::StopMove() {
  ++move_;
  isMoving_ = false;
  StopAllRoutines();
}

void TweenableBase::HardSetTween(bool in) {
  if (!AllowedToTween()) return;
  StopMove();
  if (!initialized_) Initialize();
  SetNormalizedTweenValue(in ? 1 : 0);
}

void TweenableBase::HardSet() {
  if (AllowedToTween()) HardSetTween(state_ == State::In || state_ == State::TweeningIn);
}

// It takes the place of a move under way, which would go on against it.
void TweenableBase::SetNormalizedTweenValue(float value) {
  if (!AllowedToTween()) return;
  if (isMoving_) {
    StopMove();
    state_ = State::None;
  }
  // The position is remembered to tell repeats apart: a second snap in finds the same value and
  // the same state, and raises nothing.
  const bool isNew = value != std::exchange(currentNormalizedTweenValue_, value);
  if (value != 0 && value != 1) {
    if (isNew && showDuringTweenOut) showDuringTweenOut->SetActive(true);
    // A position in between leaves the state as it was, unless it has just stopped a move.
    return;
  }
  const bool in = value == 1;
  const bool changes = std::exchange(state_, Settled(in)) != Settled(in);
  if (isNew || changes) {
    Raise(in ? TweenableEventType::EndedTweenIn : TweenableEventType::EndedTweenOut);
  }
}

void TweenableBase::OnCreate() {
  state_ = Settled(startTweenState);
  // As state and position already say out by then, a snap out sets the value without an event,
  // while a snap in raises the end event.
  if (hardSetStartState) HardSetTween(startTweenState);
}

void TweenableBase::OnEnable() {
  if (tweenInEvent) ListenWhileEnabled<&TweenableBase::TweenInVoid>(tweenInEvent->Notify());
  if (tweenOutEvent) ListenWhileEnabled<&TweenableBase::TweenOutVoid>(tweenOutEvent->Notify());
}

void TweenableBase::OnStart() {
  if (!initialized_) Initialize();
}

void TweenableBase::OnDisable() {
  if (!isMoving_) return;
  HardSetTween(state_ == State::TweeningIn);
  // Still moving if onlyRunIf forbade the snap, or if a handler began a new move; either is
  // dropped where it stands.
  if (!isMoving_) return;
  StopMove();
  state_ = State::None;
}

void TweenableBase::Raise(TweenableEventType type) {
  using Self = TweenableBase;
  // This order, and that of the four columns below, has to follow the values of
  // TweenableEventType, since the type serves as the index.
  static constexpr Event<> Self::* events[] = {&Self::OnTweenInStart, &Self::OnTweenOutStart,
                                               &Self::OnTweenInEnd, &Self::OnTweenOutEnd};
  // Whether the object is shown from the start in, start out, end in, end out on.
  static constexpr struct {
    Ref<SceneObject> Self::* object;
    bool isShown[4];
  } hooks[] = {{&Self::showOnTweenInHideOnTweenedOut, {true, true, true, false}},
               {&Self::hideOnTweenInShowOnTweenedOut, {false, false, false, true}},
               {&Self::showDuringTweenIn, {true, false, false, false}},
               {&Self::showDuringTweenOut, {false, true, false, false}},
               {&Self::showOnTweenInEndHideOnTweenOutEnd, {false, true, true, false}},
               {&Self::hideOnTweenInEndShowOnTweenOutEnd, {true, false, false, true}},
               {&Self::hideOnTweenInEndShowOnTweenOutStart, {true, true, false, true}}};

  const auto index = static_cast<size_t>(type);
  (this->*events[index])();
  for (const auto& hook : hooks) {
    if (this->*hook.object) (this->*hook.object)->SetActive(hook.isShown[index]);
  }
}
