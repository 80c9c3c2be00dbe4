#!/usr/bin/env python3
"""Kills the game again and again while a robot plays it, and checks that the server got every event once.

    kill_games.py [<kills>] [<preset>] [<options of backend_server>…]

Needs play_program and backend_server, built with the preset ("release").
"""
import json
import os
import random
import subprocess
import sys
import tempfile
import time
from pathlib import Path

kills = int(sys.argv[1]) if len(sys.argv) > 1 else 100
tools = Path(__file__).resolve().parent.parent / "build" / (sys.argv[2] if len(sys.argv) > 2 else "release") / "tools"


def play(seed, address, home):
    robot = [tools / "play_program", "1", f"--seed={seed}", f"--server={address}"]
    environment = os.environ | {"XDG_DATA_HOME": home, "no_proxy": "127.0.0.1"}
    return subprocess.Popen(robot, env=environment, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)


def kill_and_check(address, home, log):
    for kill in range(kills):
        game = play(kill, address, home)
        time.sleep(random.uniform(0, 3))
        game.kill()
        game.wait()
    told = json.loads((Path(home) / "velmor/files/Analytics/AnalyticsData.json").read_text())["event_counter"]
    for game in range(5):  # a moody server may want some more time
        if play(kills + game, address, home).wait() != 0:
            return "The robot ran into trouble."
        ids = [json.loads(line)["id"] for line in log.read_text().splitlines()]
        if ids and max(ids) >= told:
            break

    missing = sorted(set(range(1, told + 1)) - set(ids))
    print(f"{kills} kills, {len(ids)} events, without {missing or 'a gap'}")
    if ids != sorted(set(ids)):
        return "Some events came twice, or in the wrong order."
    if len(missing) > kills:  # each may have hit an event that had its number, but not yet its place in the queue
        return "Some events were lost."
    return None


def first_word(text, path):
    """The word after this text, as soon as the file has it."""
    while text not in path.read_text():
        time.sleep(0.1)
    return path.read_text().split(text)[1].split()[0]


with tempfile.TemporaryDirectory() as folder:
    events, requests = Path(folder) / "events", Path(folder) / "requests"
    command = [tools / "backend_server", "0", "--events", events, *sys.argv[3:]]
    with requests.open("w") as output:
        server = subprocess.Popen(command, stdout=output)
    try:
        sys.exit(kill_and_check(first_word("Listening at", requests), folder, events))
    finally:
        server.kill()
