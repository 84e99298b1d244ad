#pragma once

#include "Context/PageAnalysisParams.h"
#include "Context/TableAnalysisParams.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

// What all analyses of one session have in common. None is null, and the parameters are valid.
struct CSessionArguments {
    Vtl::CPtr<const Corvaine::IPageObjects> Page;
    Vtl::CPtr<Corvaine::IRecognizer> Recognizer;
    Vtl::CPtr<const IPageAnalysisParams> PageParams;
    Vtl::CPtr<const ITableAnalysisParams> TableParams;
};

}
