/*
 * Declares the call that registers rendering's classes and asset kinds.
 */
#pragma once

void AddRenderClasses();
