#pragma once

#include "Models/DocumentModelInstance.h"

// The two ways to rank readings of the context's region. The page size is in points, 0 by 0 if unknown. Orders run from
// the worst to the best, and making one lowers coefficients as InsertInstance does.

namespace Velmora {

// What the ranking regressor says of each, seen beside the others. It counts faults: the lowest score is the best.
Vtl::CArray<double> ScoreInstances(
    const CDocumentModelContext& context, Vtl::CSize pageSize, const CDocumentModelInstances& instances);

// Of equal scores the later instance is the better.
CDocumentModelInstances OrderInstancesByRegressor(
    const CDocumentModelContext& context, Vtl::CSize pageSize, const CDocumentModelInstances& instances);

// By the votes of the comparators on pairs.
CDocumentModelInstances OrderInstancesByVotes(
    const CDocumentModelContext& context, Vtl::CSize pageSize, const CDocumentModelInstances& instances);

}
