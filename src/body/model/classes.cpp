/*
 * Passes the types around the body's model, BodyModel itself among them, to CLASS, together in one
 * function.
 */
#include "body/classes.h"

#include "body/model/body_model.h"
#include "body/model/model_dresser.h"
#include "body/model/part_labels.h"
#include "body/model/part_looks.h"
#include "body/model/rehearsal.h"
#include "engine/scene/classes.h"

void AddBodyModelClasses() {
  CLASS(BodyModel);
  CLASS(ModelDresser);
  CLASS(PartCollider);
  CLASS(PartLabels);
  CLASS(PartLooks);
  CLASS(Rehearsal);
}
