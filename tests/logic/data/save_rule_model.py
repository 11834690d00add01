#!/usr/bin/env python3
"""Tries everything that can happen to one player's saves: several phones, one service, requests that come late, twice or never, apps that end at
any moment, disks that are full, backups that come back, also on the other phone. Run it by hand after a change to the rule by which saves are
kept: change the rule here first, then the game's (`SaveRule`).

Each time the shortest way to a fault is told, if there is one:
- something he has done is gone, and no question has offered it to him;
- somebody with one phone is asked which game is his, though one of the two holds all that he has done;
- the phones and a service that works again don't come to agree.

The `--without-...` options leave out a part of the rule, and show what it is there for."""
import argparse
import sys
import time
from collections import deque, namedtuple

# What he has done is a set of deeds, one bit each. A save holds nothing else, so its name tells its content.
Save = namedtuple("Save", "number by holds")
NOTHING = Save(0, "", 0)
# `by`: its first letter tells the phone.
# `has`: None while a start waits for the service's save. `held`: what he had here when `known` was agreed on. `unsent`: SENDING or NEWER.
# `began`: the clock at a start from the file, until the service has told what it has. `before`: it wouldn't, and he plays on from this; else None.
# `talk`: with the service, one at a time. `file`: the first five, as written.
Phone = namedtuple("Phone", "has by highest known held unsent began before talk file")
Saving = namedtuple("Saving", "save is_taken")
Loading = namedtuple("Loading", "save")
Left = namedtuple("Left", "requests kills bags full_disks older_files refusals")
# `late`: requests that may still arrive, each with the save that it follows. `given_up`: deeds that needn't be anywhere any more. `backup`: a file.
State = namedtuple("State", "service phones late done given_up backup left")
SENDING, NEWER = 1, 2  # what is unsent was on its way when last written; was written after that
KEEPS_OWN = "{} is ASKED: its own {}, or {}? His own."
TAKES_OTHER = "{} is ASKED: its own {}, or {}? The other."
STEP = 10  # between two saves' numbers, where those have room that are sent before the service has told what it has
HOUR = 1000  # of the clock, between two starts: more than the requests that go out meanwhile

PARTS = {"after": "the service takes whatever comes",
         "held": "the own game goes on over whatever holds the same as the save last known, also one that he gave up and chose again elsewhere",
         "clock": "a start from a file goes on with the file's next number, not with the clock's",
         "age": "a start from a file takes it for the newest that this phone has made",
         "room": "who plays on after a refused load goes on with the clock's numbers at once",
         "mark": "by a save's name nobody can tell on which phone it was made"}
without = set()


# ---- the rule

def takes(service, save, after):
    """Whether the service, which has `service`, takes `save`."""
    return "after" in without or service in (NOTHING, after) or service.by == save.by and service.number <= save.number


def write(phone):
    return phone._replace(file=phone[:5])


def next_number(phone):
    """Until the service has told what it has, a save goes over nothing that this phone has made after its file."""
    return phone.highest + 1 if phone.began else (max(phone.known.number, phone.highest) // STEP + 1) * STEP


def send(phone):
    """The phone, whose file isn't written yet, and the request."""
    save = Save(next_number(phone), phone.by, phone.has)
    return phone._replace(highest=save.number, unsent=SENDING, talk=Saving(save, False)), (save, phone.known)


def leave_earlier_runs(phone, name):
    """Only once the service has told what it has, since by number and word of its file a start tells what is newer."""
    # Requests from before the start may have higher numbers than the file tells, when the disk was full. The clock is beyond them.
    highest = phone.highest if "clock" in without else max(phone.highest, phone.began)
    # If its file is a copy of the other phone's, that one may be in use.
    by = phone.by if phone.by[0] == name or "mark" in without else name + str(phone.began)
    return phone._replace(by=by, highest=highest, began=0, before=None)


def hear_taken(phone, name):
    """The file goes, unless a newer save has written it meanwhile."""
    if phone.began:  # a request from before the start may still go over it, so it is sent again
        return leave_earlier_runs(phone, name)._replace(known=phone.talk.save, unsent=SENDING, talk=None)
    save, is_newer = phone.talk.save, phone.unsent == NEWER
    return phone._replace(known=save, held=save.holds, unsent=SENDING if is_newer else 0, talk=None, file=phone.file if is_newer else None)


def take(phone, save):
    return phone._replace(has=save.holds, known=save, held=save.holds, unsent=0, talk=None, file=None)


def load(phone, save, name):
    """What can become of it when the service has told that it has `save`: pairs of words and the phone, which is called `name`."""
    by, highest, starts, before = phone.by, phone.highest, phone.began, phone.before
    if starts:
        phone = leave_earlier_runs(phone, name)
    if "age" in without:
        highest = phone.highest
    taken, own = take(phone, save), phone._replace(known=save, talk=None)
    ends = [] if phone.unsent else [("{0} takes {2}", taken)]
    if phone.has is None:
        return ends
    # Something is unsent, or he is in a match.
    is_as_left = save.holds == phone.known.holds if "held" in without else save == phone.known or save.holds in (phone.held, phone.has, before)
    if save == NOTHING or save.by == by and phone.unsent and save.number <= highest or is_as_left:
        return ends + [("{0} goes on with its own {1} after {2}", own)]
    # An older file has come back, or a full disk has kept it, and nothing has been done here since the start. Else he has two games indeed.
    is_same_phone = save.by == by if "mark" in without else save.by[0] == by[0]
    if starts and before in (None, phone.has) and is_same_phone and save.number > highest:
        return ends + [("{0} takes {2}, which was made after its file", taken)]
    if phone.has != phone.held:
        return ends + [(KEEPS_OWN, own), (TAKES_OTHER, taken)]
    return ends + [("{0} has nothing new, and takes {2}", taken)]


def start(file, word, clock):
    if file:
        return Phone(*file, SENDING, clock, None, None, file)
    return Phone(None, word, 0, NOTHING, 0, 0, clock, None, None, None)


# ---- what can happen

def moves(state, most_deeds, most_late):
    """All that can happen next: the state after it, and its words with what they speak of."""
    service, phones, late, done, given_up, backup, left = state
    for save, after in late:  # it stays there: the same request may arrive again
        if takes(service, save, after):
            told = tuple(p._replace(talk=Saving(save, True)) if p.talk == (save, False) else p for p in phones)
            yield state._replace(service=save, phones=told), ("  the service gets {} after {}, and takes it", save, after)

    clock = HOUR * (10 - left.kills - left.older_files)
    for i, phone in enumerate(phones):
        name = "AB"[i]

        def after(changed, **others):
            return state._replace(phones=phones[:i] + (changed,) + phones[i + 1:], **others)

        # He plays, or the phone tries again. Phones are alike, so the first deed is on the first one.
        plays = []
        is_in = phone.has is not None and (not phone.began or phone.before is not None)
        if is_in and done < most_deeds and (done or i == 0):
            plays.append(("does deed " + str(done + 1), phone._replace(has=phone.has | 1 << done), done + 1, left))
        if is_in and done and left.bags:
            plays.append(("starts a bag", phone, done, left._replace(bags=left.bags - 1)))
        if phone.unsent and not phone.talk:
            plays.append(("tries again", phone, done, left))
        for what, played, now_done, now_left in plays:
            waits = phone.talk or not is_in
            if waits and what == "tries again" or not waits and not left.requests:
                continue
            if waits:
                played, now_late = played._replace(highest=next_number(phone), unsent=NEWER if type(phone.talk) is Saving else SENDING), late
                words = ("{} {}; the save waits, its file is written", name, what)
            else:
                played, request = send(played)
                now_late, now_left = (late + (request,))[-most_late:], now_left._replace(requests=left.requests - 1)
                words = ("{} {}, and sends {} after {}", name, what, *request)
            yield after(write(played), late=now_late, done=now_done, left=now_left), words
            if left.full_disks:
                now_left = now_left._replace(full_disks=left.full_disks - 1)
                yield after(played, late=now_late, done=now_done, left=now_left), (words[0] + " (but the disk is FULL)", *words[1:])

        # It talks with the service. A refusal is like no answer: it leaves the file, and a load or another try follows. Only at a start he plays on.
        if left.refusals and phone.has is not None and phone.began and phone.before is None and not phone.talk:
            refused = leave_earlier_runs(phone, name) if "room" in without else phone._replace(before=phone.has)
            yield after(refused, left=left._replace(refusals=left.refusals - 1)), ("{}'s load is REFUSED, and it goes on with {}", name, phone.has)
        if not phone.talk:
            if phone.has is None or phone.began or service != phone.known:
                yield after(phone._replace(talk=Loading(service))), ("{} asks what the service has: {}", name, service)
        elif type(phone.talk) is Loading:
            save = phone.talk.save
            for words, loaded in load(phone, save, name):
                gone = given_up
                if words is KEEPS_OWN:
                    gone = (gone | save.holds) & ~phone.has
                elif words is TAKES_OTHER:
                    # This claims nothing back that he gave up before. A full disk can forget that he kept his own: then he is asked again, while the
                    # request under his first answer may still arrive. He has seen both games, so that counts as no fault.
                    gone |= phone.has & ~save.holds
                yield after(loaded, given_up=gone), (words, name, phone.has, save)
        else:
            if phone.talk.is_taken:
                yield after(hear_taken(phone, name)), ("{} hears that {} is taken", name, phone.talk.save)
            yield after(phone._replace(unsent=SENDING, talk=None)), ("{} hears nothing of {}, or that it is refused", name, phone.talk.save)

        if left.kills and phone.has is not None:
            unwritten = phone.has & ~(phone.file[0] if phone.file else 0) if phone.unsent else 0
            started = start(phone.file, name + "'" * left.kills, clock)
            yield (after(started, given_up=given_up | unwritten & ~service.holds, left=left._replace(kills=left.kills - 1)),
                   ("{} ends, and starts " + ("from its file: {}" if phone.file else "without a file"), name, started.has))

        # A backup tells of a save that was on its way when it was made. Until it is back, none of this phone's requests still is.
        if left.older_files and phone.file and not backup:
            yield state._replace(backup=phone.file), ("  a backup is made of {}, whose file holds {}", name, phone.file[0])
        if left.older_files and backup and phone.has is not None:
            gone = phone.has & ~backup[0] & ~service.holds if phone.unsent else 0
            started = start(backup, "", clock)
            yield (after(started, late=tuple(request for request in late if request[0].by[0] != name), given_up=given_up | gone,
                         left=left._replace(older_files=left.older_files - 1)),
                   ("{} starts from an OLDER FILE, the backup's: {}", name, started.has))


# ---- what must hold

def is_all_there(state):
    there = state.service.holds | state.given_up
    for phone in state.phones:
        if phone.unsent:  # else what is here goes without a word as soon as the service has something else
            there |= phone.has
    return there & (1 << state.done) - 1 == (1 << state.done) - 1


def come_to_agree(service, phones, answer, turns):
    """From now on everything arrives. `answer`: 0 keeps the own game at every question, -1 takes the other. `turns`: who talks at the same time."""
    phones = list(phones)
    for _ in range(4):
        for turn in turns:
            requests = []
            for i in turn:
                phones[i] = load(phones[i], service, "AB"[i])[answer][1]
                if phones[i].unsent:
                    phones[i], request = send(phones[i])
                    requests.append((i, *request))
            for i, save, after in requests:
                is_taken = takes(service, save, after)
                service = save if is_taken else service
                phones[i] = hear_taken(phones[i], "AB"[i]) if is_taken else phones[i]._replace(talk=None)
        if all(not phone.unsent and phone.known == service and phone.has == service.holds for phone in phones):
            return True
    return False


def tell(words):
    def show(thing):
        if isinstance(thing, Save):
            return f"{thing.by}#{thing.number} {show(thing.holds)}" if thing.number else "nothing"
        return "{" + ",".join(str(n + 1) for n in range(9) if thing >> n & 1) + "}" if isinstance(thing, int) else str(thing)
    return words[0].format(*map(show, words[1:]))


def explore(count, most_deeds, most_late, left):
    """Nearest first, so the way to the first fault is the shortest. True when there is none."""
    began = time.time()
    first = State(NOTHING, tuple(Phone(0, "AB"[i], 0, NOTHING, 0, 0, 0, None, None, None) for i in range(count)), (), 0, 0, None, left)
    came_from, agreeing, waiting, fault = {first: None}, set(), deque([first]), None
    orders = [[range(count)], [[i] for i in range(count)]]
    while waiting and not fault:
        state = waiting.popleft()
        for following, words in moves(state, most_deeds, most_late):
            if count == 1 and words[0] in (KEEPS_OWN, TAKES_OTHER) and not (words[2] & ~words[3].holds and words[3].holds & ~words[2]):
                fault = "Somebody with one phone is asked"
            elif following in came_from:
                continue
            elif not is_all_there(following):
                fault = "Something is gone without a question"
            elif not any(phone.talk for phone in following.phones) and following[:2] not in agreeing:
                agreeing.add(following[:2])
                if not all(come_to_agree(*following[:2], answer, turns) for answer in (0, -1) for turns in orders):
                    fault = "From here on they never agree"
            if fault:
                way = [words]
                while came_from[state]:
                    way.append(next(how for after, how in moves(came_from[state], most_deeds, most_late) if after == state))
                    state = came_from[state]
                print(fault + ":", *map(tell, reversed(way)), sep="\n  ")
                break
            came_from[following] = state
            waiting.append(following)
    limits = ", ".join(f"{value} {name.replace('_', ' ')}" for name, value in left._asdict().items())
    result = f"{len(came_from)} states in {time.time() - began:.1f} s, {'a FAULT' if fault else 'no fault'}"
    print(f"{count} phone(s), {most_deeds} deeds, {limits}: {result}", flush=True)
    return not fault


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    for part, effect in PARTS.items():
        parser.add_argument("--without-" + part, dest="without", action="append_const", const=part, help=effect)
    parser.add_argument("--size", type=int, nargs=9,
                        metavar=("PHONES", "DEEDS", "LATE", "REQUESTS", "KILLS", "BAGS", "FULL_DISKS", "OLDER_FILES", "REFUSALS"),
                        help="explore only this; LATE: how many of the last requests may still arrive")
    options = parser.parse_args()
    without.update(options.without or ())
    # Refusals beside both kills and older files or full disks aren't tried: who plays on from an older file, and ends before the service has told or
    # taken anything, has the newer game at the next start, without what he did in that run.
    sizes = [options.size] if options.size else [
        (1, 3, 3, 4, 2, 1, 0, 0, 0), (1, 3, 3, 4, 2, 0, 2, 0, 0), (1, 3, 2, 4, 1, 0, 0, 2, 0), (1, 3, 2, 4, 2, 0, 0, 0, 2), (1, 3, 2, 4, 0, 0, 0, 1, 1),
        (2, 2, 2, 4, 1, 0, 0, 0, 0), (2, 3, 2, 4, 0, 0, 0, 0, 0), (2, 2, 2, 3, 1, 1, 0, 0, 0), (2, 2, 2, 3, 1, 0, 1, 0, 0), (2, 2, 2, 3, 0, 0, 0, 2, 0)]
    return 0 if all(explore(*size[:3], Left(*size[3:])) for size in sizes) else 1


if __name__ == "__main__":
    sys.exit(main())
