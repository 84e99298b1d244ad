#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Objects/PageContent.h"

// The objects of a page that touch a region: with their own shape if they have one, else with their rectangle. They
// come in the order of their collections, horizontal ones first.

namespace Velmora {

CWords CollectWordFragmentsInRegion(const CPageContent& content, const Image::IRegion& region);
Vtl::CArray<const CBlackSeparator*> CollectBlackSeparatorsInRegion(
    const CPageContent& content, const Image::IRegion& region);
Vtl::CArray<const CDottedSeparator*> CollectDottedSeparatorsInRegion(
    const CPageContent& content, const Image::IRegion& region);
// The gaps between columns of horizontal text.
Vtl::CArray<const CWhiteSeparator*> CollectWhiteSeparatorsInRegion(
    const CPageContent& content, const Image::IRegion& region);
Vtl::CArray<const CInvertedZone*> CollectInvertedZonesInRegion(
    const CPageContent& content, const Image::IRegion& region);

// Those that may be content of the page, or a shadow.
struct CRegionObjects {
    CRegionObjects(const CPageContent& content, const Image::IRegion& region);

    CWords WordFragments;
    Vtl::CArray<const CBlackSeparator*> BlackSeparators;
    Vtl::CArray<const CDottedSeparator*> DottedSeparators;
    Vtl::CArray<const CInvertedZone*> InvertedZones;
};

}
