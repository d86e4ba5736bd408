export { fetchHolidays, loadHolidays } from './listeners/holidays';
export { loadSchedules } from './listeners/schedules';
export { editScheduleInstruction } from './operations/editScheduleInstruction';
export { getSchedule } from './operations/getSchedule';
export { createHoliday, deleteHoliday } from './operations/holidays';
export {
  addSchedule,
  deleteMasterScheduleSingleDate,
  deleteSchedule,
  editMasterSchedule,
  editMasterScheduleSingleDate,
} from './operations/schedules';
export { holidaysOf } from './references';
