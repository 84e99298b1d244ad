#!/usr/bin/python3
"""Adds up what Study found, and fits the weights of one judge to it.

    Fit.py FOLDER...                   where pages lose: what judges could win back, and what was never proposed
    Fit.py FOLDER... --judge NAME      whether weights over a classifier's features would correct it, and which

FOLDER holds what Study wrote. Each question of a judge came with what the opposite answer would have done to the page:
that tells which answer was right, and how much it mattered. The weights correct today's rule, and stay near 0 where the
pages don't ask for more. Five folds by document tell if that is worth it. That needs python3-numpy.
"""
import argparse
import collections
import json
import pathlib
import sys
import zlib

FOLDS, STEPS, STRENGTHS = 5, 1000, (3, 1, 0.3, 0.1, 0.03)


def read(folders):
    """The pages and the questions asked on them."""
    for folder in folders:
        for path in sorted(pathlib.Path(folder).glob("*.jsonl")):
            page, *questions = map(json.loads, path.open())
            yield page, questions


def summarize(pages):
    lost, judges, counts, lines = [], collections.Counter(), collections.Counter(), []
    for page, questions in pages:
        usual, best = page["usual"]["worth"], page["best"]["worth"]
        lost.append((1 - usual, best - usual))
        gains = collections.Counter()
        for question in questions:
            judge, others = question["judge"], [other["gain"] for other in question["alternatives"]]
            gains[judge] = max(gains[judge], *others, 0)
            counts[judge, "asked"] += 1
            counts[judge, "help"] += max(others, default=0) > 0.005
            counts[judge, "harm"] += max(others, default=0) <= 0.005 and min(others, default=0) < -0.005
        judges.update(gains)
        lines.append((1 - usual, best - usual, page["page"], [judge for judge, gain in gains.most_common(3) if gain > 0.01]))
    for loss, won, name, helpful in sorted(lines, reverse=True):
        if loss > 0.01:
            print(f"{loss:6.2f}{won:6.2f}  {name}  {', '.join(helpful)}")
    loss, won = (sum(figures) / len(lost) for figures in zip(*lost))
    print(f"A page loses {loss:.3f}, of which perfect judges would win back {won:.3f}.")
    print("By judge, with the questions to which another answer would help or harm:")
    for judge, gain in judges.most_common():
        print(f"{gain / len(lost):8.4f}  {judge}:", *(f"{counts[judge, what]} {what}" for what in ("asked", "help", "harm")))


def collect(pages, judge):
    """For each question: features, today's answer, which answer is right (1 or -1), how much that matters, its fold."""
    rows, names, judges = [], [], set()
    for page, questions in pages:
        document = pathlib.Path(page["page"]).stem.replace("_", "-").split("-")[0]
        for question in questions:
            if judge not in question["judge"]:
                continue
            judges.add(question["judge"])
            names = list(question["features"])
            today = question["answer"] / 128 - 4
            for other in question["alternatives"]:
                if other["gain"] and other["answer"] >= 0:  # what ranks has no right answers
                    right = np.sign(other["answer"] - 512) * np.sign(other["gain"])
                    rows.append((list(question["features"].values()), today, right, abs(other["gain"]),
                                 zlib.crc32(document.encode()) % FOLDS))
    if len(judges) != 1:
        sys.exit(f"{judge}: means {', '.join(sorted(judges)) or 'no judge that was asked'}")
    if not rows:
        sys.exit(f"{judge}: no classifier, or none of its answers matters")
    return names, *map(np.array, zip(*rows))


def fit(features, today, right, matters, strength):
    """Corrections that turn today's score towards the right answers, by gradient descent on the logistic loss."""
    weights, speed = np.zeros(features.shape[1]), 0
    for _ in range(STEPS):
        pull = matters * right / (1 + np.exp(np.clip(right * (today + features @ weights), -30, 30)))
        speed = 0.9 * speed + features.T @ pull / matters.sum() - strength * weights
        weights = weights + 0.1 * speed
    return weights


def judge(names, features, today, right, matters, fold):
    # By large values, but not the largest: of those that are there, as many features are mostly 0.
    scale = np.array([np.percentile(values[values > 0], 95) if values.any() else 1 for values in np.abs(features).T])
    features = np.clip(features / scale, -1, 1)
    share = lambda score: (matters * (np.sign(score) == right)).sum() / matters.sum()
    print(f"{len(right)} questions matter; today's rule answers {share(today):.3f} of their weight right")
    results = []
    for strength in STRENGTHS:
        unseen = today.copy()
        for number in range(FOLDS):
            out, rest = fold == number, fold != number
            unseen[out] += features[out] @ fit(features[rest], today[rest], right[rest], matters[rest], strength)
        results.append((share(unseen), strength))
        print(f"corrected, on documents not fitted to: {results[-1][0]:.3f}, held to today's rule with {strength}")
    for name, weight in zip(names, fit(features, today, right, matters, max(results)[1]) / scale):
        print(f"{name.split('::')[-1]:60}{weight:10.4f}")


def main():
    parser = argparse.ArgumentParser(usage=__doc__)
    parser.add_argument("folders", nargs="+")
    parser.add_argument("--judge")
    options = parser.parse_args()
    if options.judge:
        global np
        import numpy as np
        judge(*collect(read(options.folders), options.judge))
    else:
        summarize(read(options.folders))


if __name__ == "__main__":
    main()
