#pragma once

#include "Context/SessionArguments.h"
#include "FoundLayout/FoundTableBlock.h"
#include "Platform/Document/Layout.h"
#include "Platform/Document/Services.h"

// The grid of a table whose place is known.

namespace Velmora {

// The table in a region of the page; it may reach beyond the region. Null: there is none.
Vtl::CPtr<CFoundTableBlock> AnalyzeTableRegion(const Image::IRegion& region, const CSessionArguments& session);
// What the host says is a table becomes one, if need be of a single cell; the callback, if there is one, hears of that.
Vtl::CPtr<CFoundTableBlock> AnalyzeTableBlock(const Vtl::CPtr<Corvaine::ITableBlock>& table,
    const CSessionArguments& session, const Vtl::CPtr<Corvaine::IProgressCallback>& callback);

}
