#pragma once

#include "Toolset/Test/Canvas.h"

namespace Test {

// An A4 page as people print them: a headline over two columns with a table, a picture and a rule between them.
// The page that the project ships as a sample, and the one that benchmarks measure.
CCanvas DrawSamplePage(int resolution);

}
