#pragma once

void AddQuizClasses();

// Each folder lists its own.
void AddQuizQuestionsClasses();
void AddQuizResultsClasses();
void AddQuizRunClasses();
void AddQuizPagesClasses();
