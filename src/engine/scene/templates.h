#pragma once
#include "engine/core/fields.h"

// Turns the data of an object into plain objects, components and children:
// - "template: row" puts that template below what the object says itself.
// - "with: {code: LU}" sets what the template declares as "parameters: {code: required, size: 24,
//   key: }". What it doesn't declare goes on to the template that it is made from itself.
// - In the template's texts and keys, $code or $(code) is the value, $given(key) whether there is
//   one, and $$ a dollar. What needs a parameter without a value is left out, and so is a mapping
//   of which nothing remains.
// - The child "Page/Content" is the child Content of the child Page. Its steps exist already; only
//   the last may be new, and then has a template, or a rect or transform and more.
// Faults are logged with their place. Only templates that contain themselves throw.
Json ExpandTemplates(Json object);
