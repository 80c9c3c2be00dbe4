#!/usr/bin/env python3
"""Lets a robot live with the game for a month, and checks the books at the end.

    live_with_it.py [<days>] [<preset>] [<seed>]

A few visits a day, some games in each, against a server that is slow, wrong or gone for a tenth of the time. The game is
quit or killed, left alone for days, and carried to other time zones; its clock is set back. In the end every event must
have reached the server once, every item in the inventory must have come from somewhere, and neither memory nor files may
have grown beyond what a player keeps. Needs play_program and backend_server, built with the preset ("release").
"""
import json
import os
import random
import re
import subprocess
import sys
import tempfile
import time
from pathlib import Path

days = int(sys.argv[1]) if len(sys.argv) > 1 else 30
tools = Path(__file__).resolve().parent.parent / "build" / (sys.argv[2] if len(sys.argv) > 2 else "release") / "tools"
chance = random.Random(int(sys.argv[3]) if len(sys.argv) > 3 else 1)

# One answer in twelve goes wrong, each time in another way.
moods = ["good"] * 11 + ["slow"] + ["good"] * 11 + ["failing"] + ["good"] * 11 + ["half"]
moods += ["good"] * 11 + ["rubbish"] + ["good"] * 11 + ["refusing"]
nowhere = "http://127.0.0.1:1"


class Life:
    def __init__(self, folder):
        self.home = folder / "home"
        self.files = self.home / "velmor/files"
        self.events = folder / "events"
        self.visits = self.games = 0
        self.killed_at = []  # after how many events
        self.memory = []  # in KB, after the first game of each visit
        self.sizes = []  # of all files, after each day
        self.prizes = {}  # in points of experience, by competition and place
        self.troubles = []
        requests = folder / "requests"
        command = [tools / "backend_server", "0", "--moods=" + ",".join(moods), "--ads", "--notifications",
                   "--events", self.events]
        with requests.open("w") as output:
            self.server = subprocess.Popen(command, stdout=output)
        while "Listening at" not in requests.read_text():
            time.sleep(0.05)
        self.address = requests.read_text().split("Listening at")[1].split()[0]

    def visit(self, day, games=1, may_end=True):
        """Opens the game, plays, and closes it in one way or another."""
        self.visits += 1
        address = nowhere if may_end and chance.random() < 0.04 else self.address
        zone = chance.choice([0, 0, 0, 1, -8, 5.5])
        robot = [tools / "play_program", str(games), f"--seed={self.visits}", f"--server={address}",
                 f"--day={day}", f"--zone={zone}"]
        environment = os.environ | {"XDG_DATA_HOME": str(self.home), "no_proxy": "127.0.0.1"}
        game = subprocess.Popen(robot, env=environment, stdout=subprocess.PIPE, stderr=subprocess.STDOUT, text=True)
        if may_end and chance.random() < 0.25:
            time.sleep(chance.uniform(0, 2))
            game.kill()
        told = game.communicate()[0]
        if game.returncode == -9:
            self.killed_at.append(self.events_so_far())
        played = re.findall(r"^Game \d+: .* (\d+) KB", told, re.M)
        self.games += len(played)
        if address != nowhere:  # or events wait in it
            self.memory += [int(kilobytes) for kilobytes in played[:1]]
        self.troubles += [f"Day {day:.1f}: {trouble}" for trouble in re.findall("^TROUBLE: (.*)", told, re.M)]
        if game.returncode not in (0, -9) and not self.troubles:
            self.troubles.append(f"Day {day:.1f}: the program ended with {game.returncode}\n{told[-2000:]}")

    def day(self, day):
        hours = sorted(chance.sample(range(-4, 11), chance.randint(1, 3)))
        for hour in hours:
            wrong = -2 if chance.random() < 0.05 else 0  # the player has set the clock back
            self.visit(day + hour / 24 + wrong, chance.randint(1, 2))
        competitions = self.files / "EventScheduler/EventRepository.json"
        for event in json.loads(competitions.read_text()) if competitions.exists() else []:
            for activity in event["event_model"]["activities"]:
                places = activity.get("flexible", {}).get("ranked_rewards", [])
                self.prizes[event["event_model"]["event_id"]] = [
                    sum(reward["quantity"] for reward in place["rewards"]) for place in places]
        self.sizes.append({str(file.relative_to(self.files)): file.stat().st_size
                           for file in self.files.rglob("*") if file.is_file()})

    def events_so_far(self):
        counter = self.files / "Analytics/AnalyticsData.json"
        return json.loads(counter.read_text())["event_counter"] if counter.exists() else 0

    def told(self):
        """What the server has heard, in the order in which it happened."""
        return [json.loads(line) for line in self.events.read_text().splitlines()]

    def lost(self, first, last):
        """Whether a kill may have cost an event between these two. The counter that it left may be a little behind."""
        return any(first - 20 < id < last + 20 for id in self.killed_at)

    def finish(self):
        """Whatever still waits reaches the server in the end."""
        for hour in range(5):
            self.visit(days + hour / 24, games=0, may_end=False)
            ids = [event["id"] for event in self.told()]
            if self.events_so_far() - max(ids) < 10:
                break
        return ids


def check_events(life, ids):
    if ids != sorted(set(ids)):
        yield "Some events came twice, or in the wrong order."
    missing = set(range(1, max(ids) + 1)) - set(ids)
    # A kill may have hit one that had its number, but not yet its place in line.
    if len(missing) > len(life.killed_at) or not all(life.lost(id, id) for id in missing):
        yield f"Some events were lost: {sorted(missing)}"


def check_items(life):
    """Each change tells what was there afterwards: it must be what was there before, and the change."""
    have, seen = {}, {}  # the event that told of each item last
    for event in life.told():
        told = event["payload"]
        if event["name"] != "Item_Transaction" or told["balance"] == "null":
            continue
        item, amount, balance = told["itemtype"], int(event["argument_value"]), int(told["balance"])
        if have.get(item, 0) + amount != balance and not life.lost(seen.get(item, 0), event["id"]):
            yield f"Event {event['id']}: {have.get(item, 0)} {item} and {amount} make {balance}."
        have[item], seen[item] = balance, event["id"]
    kept = json.loads((life.files / "preferences.json").read_text())
    for item, balance in have.items():
        now = kept.get(f"inventory_{item}_quantity", 0)
        if int(now) != balance and not life.lost(seen[item], life.told()[-1]["id"]):
            yield f"There should be {balance} {item}, not {now}."


def check_experience(life):
    """It comes from games and from the prizes of competitions, each of which pays once. The table tells also of a prize
    that it shows; one that comes with the next game is told of only by the competition's end. A kill may have cost the
    event that tells of one payment, or the payment told of, which the next start repeats."""
    payments, places, prize = [], {}, 0
    for event in life.told() + [{"name": "Match_Start"}]:
        if event["name"] == "User_Progress" and event["payload"].get("score_type") == "xp":
            payments.append(int(event["argument_value"]))
            prize = 0
        if event["name"] == "Match_Start":
            payments.append(prize)
            prize = 0
        if event["name"] == "Event_Complete":
            competition, place = event["argument_value"], event["payload"]["position"]
            if competition in places:
                yield f"Competition {competition} has ended twice."
            places[competition] = place
            prize = dict(enumerate(life.prizes.get(int(competition), []), 1)).get(place, 0)
    kept = int(json.loads((life.files / "preferences.json").read_text()).get("inventory_xp_quantity", 0))
    print(f"{kept} points of experience, and the places {sorted(places.values())} in competitions")
    if abs(kept - sum(payments)) > len(life.killed_at) * max(payments, default=0):
        yield f"There should be {sum(payments)} points of experience."


def check_growth(life):
    memory = life.memory[1:] or [0]  # the first visit begins with the tutorial
    few = min(5, len(memory) // 3) or 1
    first, final = sorted(memory[:few])[few // 2], sorted(memory[-few:])[few // 2]
    print(f"Memory in use: {first} KB at first, {final} KB in the end")
    if final > first * 1.1:
        yield "The program needs more and more memory."
    settled = life.sizes[len(life.sizes) // 3]  # a kill may have put off the first day's downloads
    grown = {file: size - settled.get(file, 0) for file, size in life.sizes[-1].items()
             if file != "new_qlx_analytics_binary_queue"}  # as large as it must be while the servers are away
    for file, size in sorted(grown.items(), key=lambda each: -each[1])[:6]:
        print(f"{size:9} bytes more in {file}")
    if sum(grown.values()) > 500_000:
        yield "The files grow and grow."


with tempfile.TemporaryDirectory() as folder:
    life = Life(Path(folder))
    try:
        day = 0
        while day < days:
            life.day(day)
            day += 1 if chance.random() < 0.9 else chance.randint(2, 5)
        ids = life.finish()
    finally:
        life.server.kill()
    print(f"{life.games} games in {life.visits} visits, {len(life.killed_at)} kills, {len(ids)} events")
    troubles = [*life.troubles, *check_events(life, ids), *check_items(life), *check_experience(life),
                *check_growth(life)]
    for trouble in troubles:
        print(f"TROUBLE: {trouble}")
    sys.exit(bool(troubles))
