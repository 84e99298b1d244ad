#pragma once

#include "Charts/Chart.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

struct CChartWithSeparators {
    Vtl::CPtr<CChart> Chart;
    Vtl::CArray<CSRect> Separators; // no text block runs across them
};

// Makes text blocks of the lines of each chart, which completes it. Of charts that lie in one another and share lines,
// the inner ones get the blocks of the outer ones wherever these fit.
void BuildChartTexts(const Corvaine::IPageObjects& page, Vtl::CArray<CChartWithSeparators> charts);

}
